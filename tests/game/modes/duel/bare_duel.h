#pragma once
#include "game/modes/duel/two_zorbel_game_controller.h"
#include "tests/support/song/song_run.h"

namespace turnsong {

// Pass this as `addMode` to a SongRun to play a duel on a bare stage.
inline GameController* AddDuel(Object& scene) {
    auto* duel = scene.Add<TwoZorbelGameController>();
    const auto place = [&](float x, float y) {
        Object* object = scene.AddNew("place");
        object->position = {x, y};
        return object;
    };
    duel->isTwoZorbelMode = true;
    duel->boxsContainer2 = place(0, 0);
    for (float x : {-2.37f, -0.79f, 0.79f, 2.37f}) duel->defaulBoxPos2.push_back(place(x, -7));
    duel->bottom2Transform = place(0, 7);
    duel->spriteMask = place(0, 5)->Add<SpriteMask>();
    return duel;
}

}
