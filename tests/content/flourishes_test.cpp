// Cosmetic effects: judgement words, touch effects and countdowns, each played once.
#include "game/cosmetics/wardrobe.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>
#include <set>

namespace turnsong {

static void Play(TextScoreBonusEffect& words) {
    for (const Judgement& judgement : JUDGEMENTS) words.PlayEffectByState(judgement.state, "198", "", 0);
}

static void Play(TouchEffect& splash) {
    std::set<float> greens; // the green component, which differs in all colours
    for (int lane = 0; lane < 4; ++lane) {
        splash.Play(lane);
        greens.insert(splash.particle->color.g);
    }
    EXPECT_EQ(greens.size(), 4) << "each lane should have its own colour";
}

static void Play(IntroData& countDown) { countDown.Preview(); }

template<class T> static std::vector<T*> PlayAll(Stage& stage, const std::string& prefix) {
    std::vector<T*> played;
    for (const ResourcePtr& one : Wardrobe::Instance().Collection(prefix)->collection) {
        SCOPED_TRACE(one->id);
        EXPECT_TRUE(one->iconSprite && !one->title.empty() && !one->description.empty());
        T* thing = Instantiate(one->prefabFolder + "/" + one->id, &stage.game.root)->Get<T>();
        Play(*thing);
        played.push_back(thing);
    }
    stage.Run(2.5);
    for (const Log::Line& line : stage.app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
    return played;
}

// Effects with the same id would share an object pool, so all of them would look like the first one.
template<class T> static void ExpectPoolsOfTheirOwn(const std::vector<T*>& things) {
    std::set<std::string> ids;
    for (const T* thing : things) EXPECT_TRUE(ids.insert(thing->id).second) << thing->id;
}

TEST(Flourishes, WordsHaveAllPictures) {
    Stage stage;
    const auto words = PlayAll<TextScoreBonusEffect>(stage, "combotext-");
    EXPECT_GT(words.size(), 1);
    ExpectPoolsOfTheirOwn(words);
}

TEST(Flourishes, SplashesHaveTheColoursOfTheLanes) {
    Stage stage;
    const auto splashes = PlayAll<TouchEffect>(stage, "toucheffect-");
    EXPECT_GT(splashes.size(), 1);
    ExpectPoolsOfTheirOwn(splashes);
}

TEST(Flourishes, CountDownsReachTheirLastStep) {
    Stage stage;
    const auto countDowns = PlayAll<IntroData>(stage, "countdown-");
    EXPECT_GT(countDowns.size(), 1);
    for (const IntroData* one : countDowns) EXPECT_TRUE(one->goSprite->IsActiveInTree());
}

TEST(Flourishes, FacesAndReceptorsMoveToTheBeat) {
    for (const char* bar : {"default-health-bar", "rope"}) {
        Stage stage;
        StartGame(stage.app);
        Wardrobe::Instance().PutOn("healthbar-", bar);
        OpenSong(stage.app, "slowboat", DifficultMode::normal);
        ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && GameController::THIS->clock.time > 1; }, 60));
        const MusicController& music = *TheRun().musicController;
        const Object *face = TheRun().healthBar->myIcon->object,
                     *receptor = TheRun().rows[0].area->Child("lane 0/receptor");
        const int before = music.GetBeatIndex();
        int jumps = 0;
        for (float last = face->scale.x; music.GetBeatIndex() < before + 8; last = face->scale.x) {
            stage.Frame();
            jumps += face->scale.x > last;
            EXPECT_EQ(face->scale.x > 1, receptor->scale.x > 1);
        }
        EXPECT_EQ(jumps, 8) << bar;
    }
}

}
