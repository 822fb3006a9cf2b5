#include "engine/base/random.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/progression/record/play_activities.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/game/gameplay/hud/run_with_hud.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(MatchRecorder, DescribesWhatWasPlayed) {
    auto record = std::make_shared<DuelMatchRecorder>("s7", 2, "w3", DifficultMode::hard);
    for (int lane : {2, 2, 0, 2}) record->AddLane(lane);
    record->SetGameMode(GameMode::FreePlay);
    EXPECT_EQ(record->pressedLanes, std::vector({2, 0}));
    EXPECT_EQ(record->GetGameMode(), GameMode::TwoZorbel);
    EXPECT_EQ(record->weekId, "w3");
    EXPECT_TRUE(
        record->ToString().ends_with("difficulty hard, week 2, game mode TwoZorbel, clear week false, song id s7, "
                                     "pressed lane 2, try week false"));

    const LostGameActivity lost(record);
    const auto context = lost.Context();
    EXPECT_EQ(dynamic_cast<const MatchRecordContext&>(*context).Record, record);
    EXPECT_TRUE(lost.DropIfUnhandled());
    EXPECT_FALSE(FinishedGameActivity(record).DropIfUnhandled())
        << "a finished song is kept until the achievements can handle it";
}

TEST(TouchEffect, FiresTheTriggersOfItsLane) {
    Stage stage;
    Object& object = *stage.game.root.AddNew("splash");
    TouchEffect& effect = *object.Add<TouchEffect>();
    std::vector<int> fired(8);
    TouchEffect::Triggers triggers;
    for (int i = 0; i < 8; ++i) {
        triggers.push_back(object.Add<LogicTrigger>());
        object.GetAll<LogicTrigger>().back()->OnTrigger.Add(ForEver(), [&fired, i] { ++fired[std::size_t(i)]; });
    }
    effect.listTrigger = triggers;
    effect.listTriggerLongStart.assign(triggers.begin(), triggers.begin() + 4);
    effect.listTriggerStop = triggers;
    for (int i = 0; i < 100; ++i) effect.Play(2);
    EXPECT_EQ(fired[2] + fired[6], 100);
    EXPECT_GT(std::min(fired[2], fired[6]), 20) << "one of two variants is drawn";
    effect.PlayLongStart(5);
    EXPECT_EQ(fired[1], 1);
    effect.Stop(5);
    effect.Stop(8);
    EXPECT_EQ(fired[5], 1);
    effect.PlayLongEnd(0); // the effect has no triggers for the end of a hold
    EXPECT_EQ(fired[0], 0);
}

TEST(TouchEffect, PlaysItsParticlesExceptThoseThatWaitForATrigger) {
    Stage stage;
    stage.game.root.Add(ReadObject(R"({"Particles": {"burst": 1}, "TouchEffect": {"particle": "."}, "children": [
        {"name": "sparks", "Particles": {"burst": 1, "duration": 0.1, "life": [0.1, 0.1]}},
        {"name": "release", "Particles": {"burst": 1, "playsAtOnce": false}}]})",
                                   "splash"));
    stage.Run(1);
    stage.Find<TouchEffect>()->Play(0);
    EXPECT_TRUE(stage.Find<Particles>("sparks")->IsPlaying());
    EXPECT_FALSE(stage.Find<Particles>("release")->IsPlaying());
}

TEST(IntroData, AStagesOwnCountDownKeepsItsSize) {
    RunWithHud run({.notes = {{5, 0}}});
    run.Frames(1);
    Object own("three two one");
    own.scale = {2, 2, 1};
    IntroData& intro = *own.Add<IntroData>();
    for (auto [picture, name] :
         {std::pair(&intro.readySprite, "ready"), {&intro.setSprite, "set"}, {&intro.goSprite, "go"}}) {
        *picture = own.AddNew(name);
        (*picture)->Add<Sprite>();
    }
    run.game->mapData->introAsset = &intro;
    run.game->mapData->object->scale = {0.5f, 0.5f, 1};
    run.game->mapData->object->position = {3, 1};
    run.ui->StartGameCount();
    run.Frames(45);
    const IntroData& shown = *run.game->object->GetBelow<IntroData>();
    EXPECT_TRUE(shown.readySprite->IsActiveInTree());
    EXPECT_FALSE(run.IsShown("hud/count-down"));
    EXPECT_EQ(shown.object->WorldPosition(), Vec3());
    EXPECT_FLOAT_EQ(shown.object->WorldMatrix().x.x, 2);
}

}
