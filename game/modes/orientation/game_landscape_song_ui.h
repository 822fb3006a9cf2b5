#pragma once
#include "game/flow/songs/select_tap_area_control_mode.h"
#include "game/flow/songs/song_ui.h"

namespace turnsong {

// A song in the list of the landscape mode. Before it starts, the player chooses a control scheme.
class GameLandscapeSongUI : public SongUI, public SongWithControls {
public:
    void SetInfo(const std::string& number, const SongPtr&) override;
    void StartPlaySong() override;

protected:
    void StartSong(const SongPtr&) override;

private:
    SongPtr asked; // the song for which the player is choosing a control scheme

    FIELDS(GameLandscapeSongUI, SongUI)
};

}
