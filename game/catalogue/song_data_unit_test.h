#pragma once
#include "engine/scene/component.h"
#include "game/catalogue/song_data.h"

namespace turnsong {

// Checks when its scene starts whether all that a catalogue promises is in the game. The log tells what is missing.
class SongDataUnitTest : public Component {
public:
    SongDataPtr songData;

private:
    void Start() override;

    FIELDS(SongDataUnitTest, Component, songData)
};

}
