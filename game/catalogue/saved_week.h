#pragma once
#include "game/catalogue/song.h"
#include "game/core/game_mode.h"
#include <optional>

namespace turnsong {

// Saved progress in a week of the story that the player left before its last song: the next song, and the score so far.
// Each week has its own on each difficulty. Losing a song deletes it, so that the week starts again with its first song.
struct SavedWeek {
    SongPtr next;
    int score = 0;

    static void Save();      // call after the current song was won: saves the song that follows it
    static void Forget();    // deletes only the progress in the current week, on the selected difficulty
    static void ForgetAll(); // for all story modes; called when the player has moved their progress to the cloud
    static void SelectItsDifficulty();      // selects the difficulty of the week that was saved last, which Find needs
    static std::optional<SavedWeek> Find(); // for the current week and the selected difficulty

    void RestoreScore() const;
};

}
