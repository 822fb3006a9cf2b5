#include "game/core/player_data_store.h"
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/run/health_displays.h"
#include "game/progression/record/data_transaction.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/logic_trigger.h"
#include "game/ui/widgets/text_animation.h"
#include "tests/game/gameplay/hud/run_with_hud.h"
#include <gtest/gtest.h>

namespace turnsong {

// Notes that are never touched, every half second by default. The run is lost at the 15th.
static std::vector<ChartNote> Untouched(float first, float gap = 0.5f) {
    std::vector<ChartNote> notes;
    for (int i = 0; i < 40; ++i) notes.push_back({first + float(i) * gap, i % 4});
    return notes;
}

static constexpr const char* NEXT = "panels/game over/ways/buttons/next";

class LostRun : public RunWithHud {
public:
    explicit LostRun(Options options) : RunWithHud(std::move(options)) {
        PlayerDataStore::ResetFlags();
        RunUntil([&] { return game->gameState == GameState::GAME_OVER; });
    }
    void GoToOffer() {
        RunUntil([&] { return IsShown("panels/game over"); });
        Frames(150);
        Click(NEXT);
    }
    double SongTime() const { return game->musicController->GetCurrentTimePlay(); }
};

TEST(LostRun, ReplaysItsCauseInSlowMotion) {
    LostRun run({.notes = Untouched(2)});
    const int children = int(run.game->boxsContainer->children.size());
    run.Frames(10);
    EXPECT_FLOAT_EQ(The<Clock>().scale, 0.5f);
    ASSERT_EQ(int(run.game->boxsContainer->children.size()), children + 1);
    const Object& copy = *run.game->boxsContainer->children.back();
    EXPECT_EQ(copy.Get<BoxBase>()->icon->sortingOrder, run.Note(9)->icon->sortingOrder + 100)
        << "drawn above all other notes";
    ASSERT_TRUE(run.RunUntil([&] { return The<Clock>().scale == 1; }, 6));
    EXPECT_FALSE(run.IsShown("panels/game over"));
    run.Part("hud/lower edge/skip").SetActive(true); // as if the stage had shown something that can be skipped
    run.Frames(65);
    EXPECT_TRUE(run.IsShown("panels/game over"));
    EXPECT_FALSE(run.IsShown("hud/lower edge/skip"));
    EXPECT_TRUE(run.IsShown("hud/info"));
    EXPECT_FALSE(run.IsShown("hud/health"));
}

TEST(LostRun, ShowsTheScoreAgainAfterAStageAnimationIsSkipped) {
    LostRun run({.notes = Untouched(2)});
    auto clip = std::make_shared<AnimationClip>();
    clip->length = 60;
    auto controller = std::make_shared<AnimationController>();
    controller->states = {{.name = "farewell", .clip = clip}};
    Object* farewell = run.game->mapData->object->AddNew("farewell");
    farewell->Add<Animator>()->SetController(controller);
    run.game->mapData->listLoseAnimation = {farewell};
    ASSERT_TRUE(run.RunUntil([&] { return run.IsShown("hud/lower edge/skip"); }));
    run.Frames(20);
    EXPECT_FALSE(run.IsShown("hud/info"));
    run.Click("hud/lower edge/skip");
    EXPECT_TRUE(run.IsShown("panels/game over"));
    EXPECT_TRUE(run.IsShown("hud/info"));
}

TEST(LostRun, ShowsANoteForEveryCause) {
    for (GameOverReason reason : {GameOverReason::NONE, GameOverReason::WRONG_NOTE, GameOverReason::MISS_NOTE}) {
        RunWithHud run({.notes = {{29, 1}}});
        run.RunTo(3);
        PreGameOverController& cause = *PreGameOverController::ins;
        cause.gameOverReason = reason;
        cause.wrongTouchedLane = 3;
        cause.missNoteTarget =
            std::make_shared<BoxBaseData>(BoxBaseData{.note_id = 2, .length = 1}); // a note that isn't on the lanes now
        const auto receptor = run.game->object->AddNew("receptor")->Add<ImageAnimate>();
        receptor->spriteList = {std::make_shared<Picture>()};
        run.game->rows[0].touchEffects.assign(4, receptor);
        bool isOver = false;
        cause.Show([&] { isOver = true; });
        run.Frames(5);
        BoxBase* shown = run.game->boxsContainer->GetBelow<BoxBase>();
        if (reason == GameOverReason::NONE) EXPECT_FALSE(shown);
        else EXPECT_EQ(shown->lane, reason == GameOverReason::WRONG_NOTE ? 3 : 2);
        if (shown) EXPECT_EQ(shown->icon->picture == receptor->spriteList[0], reason == GameOverReason::WRONG_NOTE);
        EXPECT_TRUE(run.RunUntil([&] { return isOver; }, 10)) << int(reason);
        EXPECT_FLOAT_EQ(The<Clock>().scale, 1);
        EXPECT_FALSE(run.game->boxsContainer->GetBelow<BoxBase>());
    }
}

TEST(LostRun, PanelHidesOtherTextsAndIgnoresASecondClick) {
    LostRun run({.notes = Untouched(2)});
    Object& stage = *run.game->mapData->object;
    const Object& words = *stage.AddNew("lyrics");
    stage.Child("lyrics")->Add<TextAnimation>();
    const auto own = stage.AddNew("game over of the stage")->Add<Animator>();
    own->object->SetActive(false);
    run.game->mapData->animCustomGameOver = own;
    ASSERT_TRUE(run.RunUntil([&] { return run.IsShown("panels/game over"); }));
    EXPECT_TRUE(own->object->IsActive());
    EXPECT_FALSE(run.IsShown("panels/game over/words"));
    EXPECT_FALSE(words.IsActive());

    run.game->score = 100;
    run.level->numRevival = 99;
    run.Click(NEXT);
    run.Click(NEXT);
    EXPECT_TRUE(run.IsShown("panels/game over")) << "the stage's own animation has a second to finish";
    run.Frames(65);
    EXPECT_FALSE(run.IsShown("panels/game over"));
    EXPECT_EQ(run.level->currentScore, 100) << "the second press doesn't end the run again";
}

TEST(LostRun, ARevivalContinuesTwoSecondsEarlier) {
    const struct {
        float firstNote, gap;
        bool isEarly;
    } cases[] = {{2, 0.5f, false}, {0.5f, 0.25f, true}};
    for (const auto& [firstNote, gap, isEarly] : cases) {
        LostRun run({.notes = Untouched(firstNote, gap)});
        const double died = run.SongTime();
        ASSERT_EQ(died < 5, isEarly);
        run.GoToOffer();
        ASSERT_TRUE(run.IsShown("panels/revival/dialog/free")) << "a new player's first one costs nothing";
        run.Click("panels/revival/dialog/free");
        EXPECT_FALSE(run.IsShown("panels/revival"));
        EXPECT_NEAR(run.SongTime(), died - 2, 0.05);
        const float health = run.game->healthBar->currentHealth;
        EXPECT_FLOAT_EQ(health, isEarly ? 15 : 30);
        run.RunTo(died + 0.9);
        EXPECT_FLOAT_EQ(run.game->healthBar->currentHealth, health) << "no health is lost for three seconds";
        run.RunTo(died + 2.5);
        EXPECT_LT(run.game->healthBar->currentHealth, health);
    }
}

TEST(LostRun, TheOfferOfARevivalStaysIfThereIsNoAd) {
    LostRun run({.notes = Untouched(2)});
    PlayerDataStore::IsFreeRevivalUsed = true;
    run.GoToOffer();
    ASSERT_TRUE(run.IsShown("panels/revival/dialog/by ad"));
    run.Click("panels/revival/dialog/by ad");
    EXPECT_TRUE(CommonPopup::ins->container->IsActive());
    EXPECT_TRUE(run.IsShown("panels/revival"));
    EXPECT_EQ(run.game->gameState, GameState::GAME_OVER);

    run.Click("panels/revival/dialog/no");
    EXPECT_FALSE(run.IsShown("panels/revival"));
    EXPECT_EQ(DataTransaction::Instance().gameResult, GameResultType::LOSE);
    EXPECT_FALSE(DataTransaction::Instance().matchRecorder->isWin);
}

TEST(LostRun, APracticeRunCanAlwaysBeRevived) {
    LostRun run({.notes = Untouched(2)});
    PlayerDataStore::IsFreeRevivalUsed = true;
    run.level->gameMode = GameMode::PracticeFreePlay;
    run.level->numRevival = 99;
    const auto second = run.game->object->AddNew("second health")->Add<PlayerHealth2>();
    second->currentHealth = 3;
    run.GoToOffer();
    run.Click("panels/revival/dialog/by ad");
    EXPECT_TRUE(run.RunUntil([&] { return run.game->isPlaying(); }, 5));
    EXPECT_EQ(second->currentHealth, 20);
}

TEST(PlayerHealth2, FollowsItsStageAndCanEndTheRun) {
    RunWithHud run({.notes = {{20, 0}}});
    Object& object = *run.game->object->AddNew("second health");
    const auto health = object.Add<PlayerHealth2>();
    std::string fired;
    for (const auto& [name, least, most] : {std::tuple("all ", 0, 20), {"low ", 0, 5}}) {
        const auto trigger = object.Add<LogicTrigger>();
        trigger->OnTrigger.Add(trigger, [&fired, name] { fired += name; });
        health->listHealthChangeTrigger.push_back({least, most, trigger});
    }
    health->SetHP(3);
    EXPECT_EQ(health->currentHealth, 20) << "it changes only while the song plays";
    run.RunTo(1);
    health->SetHP(50);
    EXPECT_EQ(health->currentHealth, 20);
    health->Change(-25);
    EXPECT_EQ(health->currentHealth, 0);
    EXPECT_EQ(run.game->gameState, GameState::GAME_OVER);
    health->RecoverFull();
    EXPECT_EQ(health->currentHealth, 20);
    EXPECT_EQ(fired, "all all all low all ") << "at the start, at each change, and for the refill";
}

}
