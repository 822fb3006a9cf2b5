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

// A song of 120 beats a minute on a bare stage, played without a window. Fingers press lanes; a frame is a 60th.
class SongRun {
public:
    struct Options {
        std::vector<ChartNote> notes;
        float seconds = 30;        // of music
        double positionStep = 0;   // how often the sound device tells where it is
        std::string recordTo = {}; // a WAV file with all that is heard
        bool isRising = false;
        DifficultMode difficulty = DifficultMode::normal;
        std::vector<std::filesystem::path> content = {}; // none: only what is made here
        // Who runs it: a mode's own controller
        GameController* (*addMode)(Object& scene) = [](Object& scene) { return scene.Add<GameController>(); };
    };
    explicit SongRun(const Options&);

    // Another song of the catalogue, on a stage of its own.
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
