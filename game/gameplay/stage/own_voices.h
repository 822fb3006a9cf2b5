#pragma once
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// Lets singers sing with voices of their own. They sing the tones of the song's voice chart, and the recorded voice of
// their side is muted. If both sides are on one recording, it is heard only while the other side sings. Like a
// recording, these voices are silenced when the player misses, and later continue at the song's current position.
class OwnVoices {
public:
    void Begin(const MapData&, MusicController&); // call it after the song's chart was loaded
    void Step(const MapData&, MusicController&);  // call it in each frame of the song
    void Pause();

private:
    struct Tone {
        BoxBaseDataPtr note;
        bool isSung = false;
    };
    void MuteReplacedRecordings(const MapData&, MusicPlayer& recording);

    std::vector<Tone> tones; // tones to be heard now
    // Whether the opponent's part is being sung, and whether the player's is. During a rest, the last values stay.
    bool isSinging[2] = {true, true};
};

}
