#pragma once
#include "engine/sound/sound.h"
#include "game/screens/wardrobe/select_character_view_ui.h"

namespace turnsong {

// Lets players use their own music: a file that they drop onto the window while the hub is open. They pick a song,
// whose notes and stage are played with that music, and watch an ad.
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
