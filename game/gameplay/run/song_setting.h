#pragma once
#include "engine/scene/template.h"
#include "game/core/singleton.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// The stage of somebody who makes one. While there is this, all songs are played on it.
class StageUnderTest : public TheOne<StageUnderTest> {
public:
    std::shared_ptr<Template> stage;

    FIELDS(StageUnderTest, Component)
};

// What a song is played with: its own stage and music, or what the player has chosen in their place for this run.
struct SongSetting {
    SongPtr song; // that is heard, with its chart
    StageMusic music;
    std::shared_ptr<Template> stage;    // none: it can't be had
    std::shared_ptr<Template> ownStage; // of the song, when it is sung on another one

    static Routine Load(SongPtr, SongSetting& into);
    static std::shared_ptr<Template> StageOf(const SongPtr&); // none: it can't be had, or is no stage
};

}
