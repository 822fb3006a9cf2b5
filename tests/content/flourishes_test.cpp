// Words, splashes and count-downs that can be worn, each played once.
#include "game/cosmetics/wardrobe.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/effects/touch_effect.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>
#include <set>

namespace turnsong {

static void Play(TextScoreBonusEffect& words) {
    for (const Judgement& judgement : JUDGEMENTS) words.PlayEffectByState(judgement.state, "198", "", 0);
}

static void Play(TouchEffect& splash) {
    std::set<float> greens; // of which each has another amount
    for (int lane = 0; lane < 4; ++lane) {
        splash.Play(lane);
        greens.insert(splash.particle->color.g);
    }
    EXPECT_EQ(greens.size(), 4) << "each lane has a colour of its own";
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

// Those of one id would share a pool, and look like the first of them.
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

TEST(Flourishes, CountDownsAreSeenAndHeard) {
    Stage stage;
    const auto countDowns = PlayAll<IntroData>(stage, "countdown-");
    EXPECT_GT(countDowns.size(), 1);
    for (const IntroData* one : countDowns) EXPECT_TRUE(one->goSprite->IsActiveInTree());
}

}
