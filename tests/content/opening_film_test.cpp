#include "engine/ui/controls.h"
#include "game/core/player_data_store.h"
#include "game/screens/home/game_intro_controller.h"
#include "game/start/start.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <fstream>
#include <gtest/gtest.h>

namespace turnsong {

class OpeningFilm : public testing::Test {
protected:
    OpeningFilm() { std::filesystem::create_directory(content / "films"); }

    // Starts the game and lets one second pass. The film lasts two.
    std::unique_ptr<Stage> Start() {
        auto stage = std::make_unique<Stage>("", Stage::Options{.content = {content}, .data = data});
        StartGame(stage->app);
        stage->Load("scenes/Home");
        stage->Run(1);
        return stage;
    }
    static bool IsShown(Stage& stage) { return stage.Has<Image>("covers/film"); }

    TemporaryFolder content, data;
    const std::filesystem::path film = content / "films/opening.mp4";
};

TEST_F(OpeningFilm, IsShownOnce) {
    RunFfmpeg({"-f", "lavfi", "-i", "testsrc=duration=2:size=60x60:rate=10"}, film);
    auto stage = Start();
    EXPECT_TRUE(IsShown(*stage));
    stage->Run(2.5);
    EXPECT_FALSE(IsShown(*stage));
    stage = nullptr;
    EXPECT_FALSE(IsShown(*Start()));
}

TEST_F(OpeningFilm, IsSkippedByATapThatDoesNothingElse) {
    RunFfmpeg({"-f", "lavfi", "-i", "testsrc=duration=2:size=60x60:rate=10"}, film);
    const auto stage = Start();
    stage->Tap("skip");
    EXPECT_FALSE(IsShown(*stage));
    stage->Run(1);
    EXPECT_EQ(stage->app.scenes.ActiveName(), "Home");
}

TEST_F(OpeningFilm, IsSkippedIfItCantBePlayed) {
    std::ofstream(film) << "no film";
    const auto stage = Start();
    stage->Run(1);
    EXPECT_FALSE(IsShown(*stage));
}

struct LateAds : ScriptedAds {
    void Load(AdKind kind, const std::string& unitId, Callback<bool> loaded) override {
        if (kind == AdKind::AppOpen) onLoaded = loaded;
        else ScriptedAds::Load(kind, unitId, loaded);
    }
    Callback<bool> onLoaded;
};

TEST_F(OpeningFilm, IsNotCoveredByAnAdvertThatComesTooLate) {
    WebServer server;
    server.Serve("/film", {.body = "a film", .delay = 60});
    std::ofstream(content / "OpeningFilms.json") << Format(
        R"({{"type": "GameIntroDataConfig", "listGameIntroData": [{{"url": "{}"}}]}})", server.Address("/film"));
    LateAds ads;
    ads.kinds = {AdKind::AppOpen};
    Stage stage("", {.content = {content}});
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    PlayerDataStore::SetPlayGameCount(10);
    stage.Load("scenes/Home");
    stage.Run(2);
    ASSERT_TRUE(IsShown(stage));
    ads.onLoaded(true);
    EXPECT_TRUE(ads.shown.empty());
}

TEST_F(OpeningFilm, WaitsForTheEndOfAnAdvert) {
    RunFfmpeg({"-f", "lavfi", "-i", "testsrc=duration=2:size=60x60:rate=10"}, film);
    ScriptedAds ads;
    ads.kinds = {AdKind::AppOpen};
    Stage stage("", {.content = {content}});
    const Provide<AdProvider> provided(ads);
    StartGame(stage.app);
    PlayerDataStore::SetPlayGameCount(10);
    stage.Load("scenes/Home");
    for (std::size_t shown = 1; shown <= 2; ++shown) { // at the start, and when the player returns to the game
        stage.Run(0.5);
        ASSERT_EQ(ads.shown.size(), shown);
        ads.SendEvent(AdEvent::Opened);
        stage.Run(10);
        ads.SendEvent(AdEvent::Closed);
        stage.Run(0.7);
        EXPECT_TRUE(IsShown(stage));
        stage.game.onPause.Invoke();
        stage.clock.Advance(10);
        stage.game.onResume.Invoke();
    }
    stage.Run(0.5);
    ads.SendEvent(AdEvent::Closed);
    stage.Run(1);
    EXPECT_FALSE(IsShown(stage));
}

}
