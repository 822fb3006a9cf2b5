#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/scene_controller.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(ConfiguredScenes, HaveOneHubOrAScreenForEachList) {
    const ConfiguredScenes own(0, 0), hub(1, 2);
    EXPECT_EQ(own.modeSelect, "ModeSelect2");
    EXPECT_EQ(own.HomeOf(GameMode::FreePlay), "LevelSelect2");
    EXPECT_EQ(own.HomeOf(GameMode::Challenge), "Challenge");
    EXPECT_EQ(own.gameResult, "GameResult");
    EXPECT_EQ(hub.modeSelect, "ModeSelect3");
    EXPECT_EQ(hub.HomeOf(GameMode::FreePlay), "ModeSelect3");
    EXPECT_EQ(hub.HomeOf(GameMode::CharacterTest), "ModeSelect3");
    EXPECT_EQ(hub.gameResult, "GameResult2");
}

// Gives the test access to protected functions.
class OpenController : public SceneController {
public:
    void LoadSong(SongStart start) { StartRoutine(LoadSongSceneRoutine(std::move(start))); }
    bool IsLoading() const { return isLoadingScene; }

    FIELDS(OpenController, SceneController)
};
REGISTER(OpenController)

class SceneFlow : public testing::Test {
protected:
    SceneFlow() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        for (const char* name : {"Here", "There", "Game", "Home"}) {
            auto scene = std::make_shared<Template>();
            scene->object = std::make_unique<Object>(name);
            auto controller = scene->object->Add<OpenController>();
            for (const char* sub : {"shop", "songs"}) {
                Object* screen = scene->object->AddNew(sub);
                screen->SetActive(false);
                controller->subScenes.push_back(screen);
            }
            stage.app.resources.Add(std::string("scenes/") + name, scene);
        }
        stage.Load("scenes/Here");
    }
    OpenController& Here() { return *stage.Find<OpenController>(); }
    bool IsCovered() { return SceneLoading::Instance().content->IsActive(); }

    Stage stage;
};

TEST_F(SceneFlow, ChangesTheSceneBehindTheLoadingScreen) {
    OpenController& here = Here();
    const auto trigger = here.object->Add<LogicTrigger>();
    int left = 0;
    trigger->OnTrigger.Add(trigger, [&] { ++left; });
    here.listTrigger = {trigger};
    here.delayTimeBeforeLoading = 0.5f;
    here.LoadScene("There");
    here.LoadScene("Game"); // ignored: one scene loads at a time
    stage.Run(0.4);
    EXPECT_FALSE(IsCovered());
    stage.Run(0.15);
    EXPECT_TRUE(IsCovered());
    EXPECT_EQ(stage.app.scenes.ActiveName(), "Here");
    stage.Run(0.5);
    EXPECT_EQ(stage.app.scenes.ActiveName(), "There");
    EXPECT_FALSE(IsCovered());
    EXPECT_EQ(left, 1);
}

TEST_F(SceneFlow, AMissingSceneIsReportedAndTheGameContinues) {
    for (const char* way : {"behind the loading screen", "after a while", "at once"}) {
        Here().delayTimeBeforeLoading = way == std::string("after a while") ? 0.5f : 0;
        if (way == std::string("at once")) Here().ChangeScene("Nowhere");
        else Here().LoadScene("Nowhere");
        stage.Run(1);
        EXPECT_EQ(stage.app.scenes.ActiveName(), "Here") << way;
        EXPECT_FALSE(IsCovered());
        EXPECT_EQ(stage.Find<Label>("text")->text, "This screen can't be opened");
        stage.Run(3);
    }
    Here().LoadScene("There");
    stage.Run(1);
    EXPECT_EQ(stage.app.scenes.ActiveName(), "There");
}

TEST_F(SceneFlow, ASceneComesBackWithItsSubScreen) {
    Here().OpenSubScreen("songs");
    const auto isOpen = [&](const char* sub) {
        stage.Load("scenes/Here");
        stage.Frame();
        return Here().object->Child(sub)->IsActive();
    };
    EXPECT_TRUE(isOpen("songs"));
    EXPECT_FALSE(isOpen("shop"));
    Here().OnCloseSubScreen();
    EXPECT_FALSE(isOpen("songs"));
}

TEST_F(SceneFlow, LoadsASongAndThenItsScene) {
    auto catalogue = std::make_shared<SongData>();
    for (const char* id : {"a", "b", "far"}) {
        auto song = std::make_shared<Song>(id, "", id, "Mo", true, false, true, false);
        song->weekId = "w1";
        song->isIncludeInBuild = std::string(id) != "far";
        catalogue->listSong.push_back(song);
    }
    stage.app.resources.Add("SongData", catalogue);
    const auto level = stage.game.root.AddNew("session")->Add<LevelController>();

    float progress = 0;
    SongStart start{.song = level->GetSong("b"),
                    .play = {.ownDifficulty = DifficultMode::hard},
                    .isChangeSceneAfterLoaded = false,
                    .onProgress = {ForEver(), [&](float share) { progress = share; }}};
    Here().LoadSong(start);
    stage.Run(0.5);
    EXPECT_EQ(level->GetCurrentSong()->id, "b");
    EXPECT_EQ(level->gameDifficultMode, DifficultMode::hard);
    EXPECT_EQ(progress, 1);
    EXPECT_TRUE(IsCovered()) << "the song is only loaded";
    EXPECT_EQ(stage.app.scenes.ActiveName(), "Here");

    start.isChangeSceneAfterLoaded = true;
    start.song = level->GetSong("far");
    Here().LoadSong(start);
    stage.Run(1);
    EXPECT_FALSE(IsCovered());
    EXPECT_TRUE(stage.Find<Label>("message")->text.starts_with("Couldn't download far"))
        << "its stage can't be downloaded";
    EXPECT_FALSE(stage.Has<Button>("button 3")) << "there is no support address to write to";
    stage.Tap("button 1");
    stage.Run(1);
    EXPECT_TRUE(stage.Has<Label>("message")) << "the second try fails, too";
    EXPECT_EQ(level->GetCurrentSong()->id, "b");
    SceneController::SetScreenOrientation("GameLandscape"); // as for a landscape song that failed to load
    stage.Tap("button 2");
    stage.Run(0.5);
    EXPECT_EQ(stage.app.scenes.ActiveName(), "Home");
    EXPECT_EQ(stage.app.renderer.Width(), 540);

    stage.Load("scenes/Here");
    start.song = level->GetSong("a");
    Here().LoadSong(start);
    stage.Run(1);
    EXPECT_EQ(stage.app.scenes.ActiveName(), "Game");
}

TEST_F(SceneFlow, TurnsTheDeviceForLandscape) {
    SceneController::SetScreenOrientation("GameLandscape");
    EXPECT_EQ(stage.app.renderer.Width(), 960);
    SceneController::SetScreenOrientation("GameDownToUpLandscape");
    EXPECT_EQ(stage.app.renderer.Width(), 540);
    // A window that was wide before the song, or was resized during it, keeps its size afterwards.
    for (const bool isGrown : {false, true}) {
        stage.app.renderer.Resize(isGrown ? 540 : 1280, isGrown ? 960 : 720);
        SceneController::SetScreenOrientation("GameLandscape");
        if (isGrown) stage.app.renderer.Resize(540, 961);
        const int width = stage.app.renderer.Width();
        SceneController::SetScreenOrientation("GameResult");
        EXPECT_EQ(stage.app.renderer.Width(), width);
    }
    EXPECT_FALSE(SceneController::IsSceneCanGetRewardFromBannerAd("GameTwoZorbel"));
    EXPECT_TRUE(SceneController::IsSceneCanGetRewardFromBannerAd("GameChallengeShooting"));
}

}
