#pragma once
#include "engine/sound/sound.h"
#include "game/screens/wardrobe/select_character_view_ui.h"

namespace turnsong {

// The player's own music: a file that is dropped onto the window of the hub. He picks a song, whose notes and stage it
// gets, and pays with an advert.
class RhythmDataConverter : public Component {
public:
    Ref<SelectCharacterViewUI> wardrobe; // set in the scene: shows the songs

protected:
    void Step() override;

private:
    Routine LoadAudioClip(std::string file);
    void OnMapSelectNext(const std::string& songId, std::shared_ptr<Sound>);
    void StartSong(const SongPtr&, std::shared_ptr<Sound>);

    Routine loading;

    FIELDS(RhythmDataConverter, Component, wardrobe)
};

}
