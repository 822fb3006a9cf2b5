#pragma once
#include "game/modes/orientation/landscape_game_controller.h"
#include "tests/support/song/song_run.h"

namespace turnsong {

// Pass this as `addMode` to a SongRun to play a landscape song on a bare stage. Control mode 2, with lanes at both
// edges, isn't supported.
inline GameController* AddWideSong(Object& scene) {
    auto* song = scene.Add<LandscapeGameController>();
    const auto lanes = [&](std::initializer_list<float> places) {
        std::vector<Ref<Object>> markers;
        for (const float x : places) {
            markers.push_back(scene.AddNew("marker"));
            markers.back()->position = {x, 7};
        }
        return markers;
    };
    song->defaultBoxPos1_control1 = lanes({0.79f, 2.37f, 3.95f, 5.53f});
    song->defaultBoxPos2_control1 = lanes({-5.53f, -3.95f, -2.37f, -0.79f});
    song->defaultBoxPos1_control3 = lanes({-5.53f, -2.37f, 2.37f, 5.53f});
    song->defaultBoxPos2_control3 = lanes({-3.95f, -0.79f, 0.79f, 3.95f});
    return song;
}

}
