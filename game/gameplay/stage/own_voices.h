#pragma once
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// Singers with voices of their own. They sing what is sung in a song, and the recording of their side is left out. Where
// both sides are on one recording, it is heard while the other one sings. Like a recording they fall silent when the
// player misses, and are heard again from where the song is then.
class OwnVoices {
public:
    void Begin(const MapData&, MusicController&); // after the song's chart was loaded
    void Step(const MapData&, MusicController&);  // in each frame, while the song goes on
    void Pause();

private:
    struct Tone {
        BoxBaseDataPtr note;
        bool isSung = false;
    };
    void LeaveOutReplaced(const MapData&, MusicPlayer& recording);

    std::vector<Tone> tones;          // that belong to this moment
    bool isSinging[2] = {true, true}; // the opponent's part, and the player's: now, or before the rest
};

}
