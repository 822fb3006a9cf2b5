#pragma once
#include "game/catalogue/song.h"
#include "game/gameplay/music/music_controller.h"

namespace turnsong {

// Lets a singer perform a part of their song, and pauses the menu's music for it.
class SongSample : public Component {
public:
    // ---- set in the template
    CheckedPtr<Song> song;
    TemplateWith<"MapData"> stage;

protected:
    void Wake() override;
    void Start() override;
    void Step() override;
    void Disable() override;

private:
    void Begin();

    Ref<MusicController> music;
    bool isHeard = false; // the song has started, and the menu's music is paused

    FIELDS(SongSample, Component, song, stage)
};

}
