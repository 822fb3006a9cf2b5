#pragma once
#include "game/catalogue/song.h"
#include "game/core/game_mode.h"
#include <optional>

namespace turnsong {

// A week of the story that was left before its end, with the song that comes next and the points won so far. A lost song
// ends it: then the week begins again.
struct BegunWeek {
    SongPtr next;
    int score = 0;

    static void Keep(); // the current song is won
    static void Forget();
    static void ForgetAll();                // the player goes on elsewhere
    static void ChooseItsDifficulty();      // a start chooses the usual one, and on that it wouldn't be found
    static std::optional<BegunWeek> Find(); // of the current week, on the chosen difficulty

    void TakeUp() const; // its points go on
};

}
