#pragma once
#include "engine/base/random.h"
#include "engine/scene/scenes.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"
#include "game/services/remote/remote_config.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

// A new player's game with only what a LevelController needs. The songs come from `catalogue`, and nothing is drawn.
class SessionTest : public NewPlayer {
protected:
    // Starts the game, or restarts it with what the player has stored.
    LevelController& Start() {
        session.reset();
        session = std::make_unique<Running>(clock);
        session->resources.Add("SongData", catalogue);
        session->game.root.AddNew("remote config")->Add<RemoteConfig>();
        return *session->game.root.AddNew("session")->Add<LevelController>();
    }

    SongPtr AddSong(const std::string& id, const std::string& weekId) {
        auto song = std::make_shared<Song>();
        song->id = id;
        song->weekId = weekId;
        song->singer = "singer of " + id;
        catalogue->listSong.push_back(song);
        return song;
    }

    // Weeks a, b and c with two songs each: a1, a2, b1 …
    void AddThreeWeeks() {
        for (const char* week : {"a", "b", "c"})
            for (const char* number : {"1", "2"}) AddSong(week + std::string(number), week);
    }

    static std::string Ids(const std::vector<SongPtr>& songs) {
        std::string ids;
        for (const SongPtr& song : songs) ids += (ids.empty() ? "" : " ") + song->id;
        return ids;
    }
    static std::string IdOf(const SongPtr& song) { return song ? song->id : "none"; }

    SongDataPtr catalogue = std::make_shared<SongData>();
    engine::Random random;

private:
    struct Running {
        explicit Running(Clock& clock) : game(clock) {}
        Resources resources{{}};
        Game game;
        Scenes scenes{game};
        Provide<Resources> providedResources{resources};
        Provide<Game> providedGame{game};
        Provide<Scenes> providedScenes{scenes};
    };
    Provide<engine::Random> providedRandom{random};
    std::unique_ptr<Running> session;
};

}
