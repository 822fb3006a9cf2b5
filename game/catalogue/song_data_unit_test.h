#pragma once
#include "engine/scene/component.h"
#include "game/catalogue/song_data.h"

namespace turnsong {

// When its scene starts, checks that the stages and charts of all songs in a catalogue exist, and logs missing ones.
class SongDataUnitTest : public Component {
public:
    CheckedPtr<SongData> songData;

private:
    void Start() override;

    FIELDS(SongDataUnitTest, Component, songData)
};

}
