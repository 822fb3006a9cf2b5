#pragma once
#include "game/flow/songs/select_tap_area_control_mode.h"
#include "game/flow/songs/song_ui.h"

namespace turnsong {

// The row of a song for a wide screen. Before it begins the player is asked how he wants to touch it.
class GameLandscapeSongUI : public SongUI, public SongWithControls {
public:
    void StartPlaySong() override;

protected:
    void StartSong(const SongPtr&) override;

private:
    SongPtr asked; // for which the panel was opened

    FIELDS(GameLandscapeSongUI, SongUI)
};

}
