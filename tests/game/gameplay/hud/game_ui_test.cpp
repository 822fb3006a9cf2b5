#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/core/setting_controller.h"
#include "game/cosmetics/character_resource.h"
#include "game/cosmetics/skills.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/run/music_time_bar.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/game/gameplay/hud/run_with_hud.h"
#include <gtest/gtest.h>

namespace turnsong {

static std::string CountDown(const RunWithHud& run) {
    std::string shown;
    for (const char* part : {"ready", "set", "go"}) {
        if (run.IsShown((std::string("hud/count-down/") + part).c_str())) shown += part;
    }
    return shown;
}

TEST(GameUI, CountsDownWithTheBeatAndStandsStillInAPause) {
    RunWithHud run({.notes = {{5, 0}}});
    ASSERT_TRUE(run.RunUntil([&] { return run.IsShown("hud/count-down"); }));
    for (const char* expected : {"", "ready", "set", "go"}) {
        run.Frames(15);
        EXPECT_EQ(CountDown(run), expected);
        if (std::string(expected) == "set") {
            The<Clock>().scale = 0;
            run.Frames(100);
            EXPECT_EQ(CountDown(run), "set");
            The<Clock>().scale = 1;
        }
        run.Frames(15);
    }
    run.Frames(2);
    EXPECT_FALSE(run.IsShown("hud/count-down"));
}

TEST(GameUI, ShowsTheStagesOwnCountDownAtItsOwnSize) {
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

TEST(GameUI, AsksBeforeRestartingAStoryWeek) {
    RunWithHud run({.notes = {{8, 0}}});
    run.level->StartGame(GameMode::StoryMode, "s1", false);
    run.AddSong("s2", {});
    const auto shown = [&](const char* song) {
        run.level->StartGame(GameMode::StoryMode, song, false);
        Object& panel = run.Part("panels/pause panel");
        panel.SetActive(false);
        panel.SetActive(true);
        return std::pair(run.IsShown("panels/pause panel/dialog/again"),
                         run.IsShown("panels/pause panel/dialog/week again"));
    };
    EXPECT_EQ(shown("s1"), std::pair(true, false));
    EXPECT_EQ(shown("s2"), std::pair(false, true));
    run.Click("panels/pause panel/dialog/week again");
    EXPECT_TRUE(CommonPopup::ins->container->IsActive());
    EXPECT_FALSE(run.game->IsLeaving());
    run.Frames(20);
    CommonPopup::ins->OnClickButton(1);
    EXPECT_TRUE(run.game->IsLeaving());
}

TEST(GameUI, OffersToRestartTheWeekAfterALostSong) {
    RunWithHud run({.notes = {{8, 0}}});
    run.AddSong("s2", {});
    run.level->StartGame(GameMode::StoryMode, "s2", false);
    run.Part("panels/game over").SetActive(true);
    EXPECT_FALSE(run.IsShown("panels/game over/ways/buttons/others/again"));
    EXPECT_TRUE(run.IsShown("panels/game over/ways/buttons/others/week again"));
}

TEST(GameUI, HasTheTimeBarOfTheStage) {
    RunWithHud run({.notes = {{5, 0}}, .seconds = 30});
    const Ref<Object> usual = run.ui->object->GetBelow<MusicTimeBar>()->object;
    const Vec2 place = usual->Get<RectArea>()->anchoredPosition;
    const int index = usual->Index();
    auto bar = std::make_shared<Template>();
    bar->object = ReadObject(R"({"RectArea": {}, "Label": {}, "MusicTimeBar": {"txtTimeLeft": "."}})", "bar");
    run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>()->timeBarCustom = bar;
    run.RunTo(6);
    EXPECT_FALSE(usual);
    const auto bars = run.ui->object->GetAllBelow<MusicTimeBar>(true);
    ASSERT_EQ(bars.size(), 1u);
    const Object& own = *bars[0]->object;
    EXPECT_EQ(own.Get<Label>()->text, "24");
    EXPECT_EQ(own.Get<RectArea>()->anchoredPosition, place);
    EXPECT_EQ(own.Index(), index);
    SettingController::IsShowSongLength.Set(false);
    run.ui->ApplySetting();
    EXPECT_FALSE(own.IsActive()) << "it follows the player's settings";
}

TEST(GameUI, HasTheHealthBarOfThePlayer) {
    RunWithHud run({.notes = {{2, 0}, {3, 0}}});
    const Ref<Object> usual = run.game->healthBar->object;
    const Vec2 place = usual->Get<RectArea>()->anchoredPosition, anchor = usual->Get<RectArea>()->anchorMin;
    auto record = std::make_shared<CharacterResource>();
    record->id = record->prefabFolder = "mine";
    auto bar = std::make_shared<Template>();
    bar->object = ReadObject(
        R"({"RectArea": {"anchorMin": [0, 0]}, "HealthBar": {"timeBarTransformPosition": "time", "myIcon": "face"},
        "ShowAnimation": {"showAnimType": "MOVE_FROM_TOP", "timeAnim": 0.1},
        "GameHealthChangeEventHandler": {"listEvents": [{"min": 0.51, "max": 2, "trigger": [{"target": "better", "operation": "SetEnabled", "argument": false}]}]},
        "children": [{"name": "time", "RectArea": {"anchoredPosition": [7, -50]}}, {"name": "face", "Image": {}}, {"name": "better", "Label": {}}]})",
        "bar");
    run.app.resources.Add("healthbars/items/mine", record);
    run.app.resources.Add("mine/mine", bar);
    PlayerStorage::InUse.Set("healthbar-", "mine");
    run.level->isBotPlay = true;
    run.RunTo(1.5);

    EXPECT_FALSE(usual);
    const Object& own = *run.game->healthBar->object;
    EXPECT_EQ(std::ranges::count(run.ui->listStartGame, Ref(&own)), 1)
        << "it appears and disappears with the rest of the HUD";
    EXPECT_EQ(own.Get<RectArea>()->anchoredPosition, place);
    EXPECT_EQ(own.Get<RectArea>()->anchorMin, anchor);
    EXPECT_EQ(run.ui->object->GetBelow<MusicTimeBar>()->object->Get<RectArea>()->anchoredPosition, place + Vec2(7, -50));
    EXPECT_TRUE(own.Child("better")->Get<Label>()->IsEnabled());
    run.RunTo(4);
    EXPECT_FALSE(own.Child("better")->Get<Label>()->IsEnabled()) << "it reacts to the player's health";
}

TEST(GameUI, ShowsSongScoreAndHits) {
    RunWithHud run({.notes = {}});
    run.Frames(10);
    Song& heard = *run.game->musicController->currentSong; // its music plays; the chart can be another song's
    heard.singer = "A";
    heard.songName = "B";
    run.game->score = 10'000;
    run.level->currentScore = 2'345; // of earlier songs
    run.game->missCount = 2;
    run.game->perfectCount = 39;
    run.game->SetSpeed(run.game->defaultBoxSpeed * 1.5f);
    const auto line = [&] {
        run.ui->UpdateScoreInfo();
        return run.ui->textInfo->text;
    };
    EXPECT_EQ(line(), "A | B | Speed:x1.5\nScore:12,345 | Misses:2 | Accuracy:95.12% | Rating:SDCB");

    run.level->gameMode = GameMode::FreePlayLandscape;
    EXPECT_EQ(line(), "A | B | Speed:x1.5 | Score:12,345 | Misses:2 | Accuracy:95.12% | Rating:SDCB");
    run.level->gameMode = GameMode::Food;
    EXPECT_EQ(line(), "B | Speed:x1.5\n Score:12,345 | Misses:2 | Accuracy:95.12% | Rating:SDCB");
    run.level->gameMode = GameMode::FreePlay;
    AutoPlaySkill::TRIGGERED_AUTO_PLAY = true;
    EXPECT_TRUE(line().starts_with("<color=#00ff00>AUTO PLAY</color>\nA | B"));
    run.level->isBotPlay = true;
    EXPECT_EQ(line(), "BOT PLAY\nA | B | Speed:x1.5");
    AutoPlaySkill::TRIGGERED_AUTO_PLAY = false;
}

TEST(GameUI, FollowsTheDisplaySettings) {
    RunWithHud run({.notes = {}});
    run.Frames(1);
    const auto shown = [&] {
        run.ui->ApplySetting();
        return std::tuple(run.IsShown("hud/info"), run.IsShown("hud/health"), run.IsShown("hud/time"),
                          run.IsShown("hud/pause"));
    };
    EXPECT_EQ(shown(), std::tuple(true, true, true, true));
    SettingController::IsShowSongLength.Set(false);
    EXPECT_EQ(shown(), std::tuple(true, true, false, true));
    SettingController::IsShowHUD.Set(false);
    EXPECT_EQ(shown(), std::tuple(false, false, false, true));
}

TEST(GameUI, AHitHealsAsMuchIfTheDisplayIsHidden) {
    SongRun run({.notes = {{2, 0}}, .content = GameContent()});
    GameConfig::HEALTH_INCREASE_AMOUNT = 3;
    SettingController::IsShowHUD.Set(false);
    auto* ui = Instantiate("templates/GameUI", run.game->object)->Get<GameUI>();
    run.game->gameUI = ui;
    run.game->healthBar = ui->object->GetBelow<HealthBar>(true);
    run.RunTo(1);
    const float before = run.game->healthBar->currentHealth;
    run.game->healthBar->Increase(1);
    EXPECT_EQ(run.game->healthBar->currentHealth, before + 3);
}

TEST(GameUI, PausesWhenTheWindowLosesTheFocusUnlessADialogIsOpen) {
    RunWithHud run({.notes = {{8, 0}}});
    run.RunTo(2);
    CommonPopup::ins->Ask("", "Really?", nullptr);
    run.app.input.hasLostFocus = true;
    run.Frames(1);
    EXPECT_FALSE(run.IsShown("panels/pause panel"));
    CommonPopup::ins->Hide();
    run.Frames(1);
    EXPECT_TRUE(run.IsShown("panels/pause panel"));
    run.Frames(60);
    EXPECT_NEAR(run.game->clock.time, 2, 0.05);
}

TEST(GameUI, AClickThatBringsTheWindowBackDoesNothingElseInAPause) {
    for (const bool isWaiting : {false, true}) {
        RunWithHud run({.notes = {{8, 0}}});
        run.RunTo(2);
        if (isWaiting) run.game->PauseTutorial();
        run.app.input.hasLostFocus = true;
        run.Frames(2);
        EXPECT_TRUE(run.IsShown("panels/pause panel"));
        EXPECT_TRUE(run.app.input.ignoresFocusClick) << isWaiting;
    }
}

TEST(GameUI, AClickThatBringsTheWindowBackDoesNothingElseAfterALoss) {
    RunWithHud run({.notes = {{8, 0}}});
    run.RunTo(2);
    EXPECT_FALSE(run.app.input.ignoresFocusClick);
    run.game->PreGameOver();
    run.Frames(2);
    EXPECT_TRUE(run.app.input.ignoresFocusClick);
    run.game->Revival(false);
    run.Frames(2);
    EXPECT_FALSE(run.app.input.ignoresFocusClick);
}

TEST(GameUI, ASongDoesNotStartWhileTheWindowHasNoFocus) {
    RunWithHud run({.notes = {{8, 0}}});
    run.app.input.hasLostFocus = true;
    run.Frames(600);
    EXPECT_FALSE(run.game->isPlaying());
    run.app.input.hasLostFocus = false;
    run.Click("panels/pause panel/dialog/resume");
    EXPECT_TRUE(run.RunUntil([&] { return run.game->clock.time > 1; }));
}

TEST(GameUI, APauseStopsTheSongUntilThePlayerResumes) {
    RunWithHud run({.notes = {{8, 0}}});
    const auto pressBack = [&] {
        run.app.input.PressKey(Key::Back);
        run.app.input.ReleaseKey(Key::Back);
        run.Frames(60);
    };
    run.RunTo(2);
    pressBack();
    EXPECT_TRUE(run.IsShown("panels/pause panel"));
    EXPECT_NEAR(run.game->clock.time, 2, 0.05);
    CommonPopup::ins->Ask("", "Really?", nullptr);
    run.Frames(20);
    pressBack();
    EXPECT_FALSE(CommonPopup::ins->container->IsActive());
    EXPECT_TRUE(run.IsShown("panels/pause panel")) << "the key has only closed the dialog above it";
    run.app.input.PressKey(Key::Back);
    run.app.input.ReleaseKey(Key::Back);
    run.Frames(1);
    EXPECT_FALSE(run.IsShown("panels/pause panel"));
    run.Frames(60);
    EXPECT_EQ(CountDown(run), "ready");
    run.Frames(120);
    EXPECT_GT(run.game->clock.time, 2.5);

    run.game->gameState = GameState::GAME_OVER;
    run.Click("hud/pause");
    EXPECT_FALSE(run.IsShown("panels/pause panel")) << "a lost run can't be paused";
}

}
