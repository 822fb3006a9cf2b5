#pragma once
#include "engine/scene/template.h"
#include "game/core/singleton.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// The stage that a content author is testing. While this object exists, all songs are played on it.
class StageUnderTest : public TheOne<StageUnderTest> {
public:
    std::shared_ptr<Template> stage;
    Ref<Object> film; // see TestMap::youtubeVideoPlayer

    void ShowFilm() const; // moves the film below the singers, or removes it if the stage has no youtubeUrl

    FIELDS(StageUnderTest, Component)
};

// The music, chart and stage of a run: the song's own, or what the player has chosen instead for this run.
struct RunSetup {
    SongPtr song; // provides the music and the chart
    StageMusic music;
    std::shared_ptr<Template> stage;    // null if it can't be loaded
    std::shared_ptr<Template> ownStage; // the song's own stage, if it is played on another one; otherwise null

    static Routine Load(SongPtr, RunSetup& into);
    static std::shared_ptr<Template> StageOf(const SongPtr&); // null if it can't be loaded, or isn't a stage
};

}
