#pragma once
#include "engine/store/archive.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/services/remote/remote_config.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>

namespace turnsong {

// A running game, and a web server from which it downloads content.
class ContentServer : public testing::Test {
protected:
    ContentServer() {
        GameConfig::Reset();
        PlayerDataStore::ResetFlags();
        stage.app.resources.Add("SongData", std::make_shared<SongData>());
        stage.game.root.AddNew("session")->Add<LevelController>();
    }

    // Returns an archive of text files, given by name and content.
    std::string Pack(std::vector<std::pair<std::string, std::string>> items) const {
        const TemporaryFolder folder;
        std::vector<Archive::Entry> entries;
        for (const auto& [name, text] : items) {
            const std::string aside = "item" + std::to_string(entries.size());
            Files(folder).Write(aside, text);
            entries.push_back({name, folder / aside});
        }
        Archive::Write(folder / "archive", entries);
        return ReadFile(folder / "archive");
    }

    int Asked(const std::string& path) const {
        int count = 0;
        for (const WebServer::Request& request : server.Requests()) count += request.path == path;
        return count;
    }
    int Noted(const std::string& event) const {
        int count = 0;
        for (const Analytics::Event& one : stage.app.analytics.events) count += one.name == event;
        return count;
    }
    // Runs the routine to its end and returns its last value.
    std::any Finish(Routine routine) {
        const Routine started = stage.game.StartRoutine(routine);
        EXPECT_TRUE(stage.RunUntil([&] { return !started.IsRunning(); }));
        return started.Value();
    }

    WebServer server;
    Stage stage;
    Files& files = stage.app.files;
};

}
