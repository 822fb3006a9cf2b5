#pragma once
#include "engine/app/app.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

struct ChartNote {
    float start; // seconds
    int lane;
    float length = 0;
    bool isPlayer = true;
};

// A song of 120 beats per minute on an empty stage, played without a window. Press and Release touch a lane like a
// player's finger. A frame lasts 1/60 s by default.
class SongRun {
public:
    struct Options {
        std::vector<ChartNote> notes;
        float seconds = 30;        // length of the music
        double positionStep = 0;   // seconds by which the music's reported position jumps; 0 for exact positions
        std::string recordTo = {}; // a WAV file for all sound; empty for none
        bool isRising = false;
        DifficultMode difficulty = DifficultMode::normal;
        std::vector<std::filesystem::path> content = {}; // empty if only assets created here are needed
        // Adds the controller that runs the song. A game mode can have its own.
        GameController* (*addMode)(Object& scene) = [](Object& scene) { return scene.Add<GameController>(); };
    };
    explicit SongRun(const Options&);

    // Adds another song to the catalogue, with a stage of its own.
    MapData& AddSong(const std::string& id, std::vector<ChartNote> notes);

    void Frames(int count, double length = 1 / 60.0) {
        while (count-- > 0) app.Frame(length);
    }
    void RunTo(double songTime);
    void Press(int lane) { app.input.Press(lane, PlaceOf(lane)); }
    void Release(int lane) { app.input.Release(lane); }
    Vec2 PlaceOf(int lane) const;
    BoxBase* Note(float start) const;

    App app;
    LevelController* level;
    GameController* game = nullptr;
    std::shared_ptr<Song> TheSong() const { return level->GetCurrentSong(); }

private:
    void BuildScene(const Options&);
};

}
