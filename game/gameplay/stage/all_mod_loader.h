#pragma once
#include "engine/base/signal.h"
#include "engine/draw/drawable.h"

namespace turnsong {
using namespace engine;

// A stage, and the time at which a song moves to it.
struct TimingMap {
    float time = 0;    // seconds of the song
    std::string mapId; // name of the stage's file in maps/
    Ref<Object> map;   // created in advance; inactive until the song moves there

    FIELDS(TimingMap, NoBase, time, mapId)
};

// Moves a song from stage to stage while it plays. This component is on the same object as the song's own MapData,
// which takes over the singers of each stage in turn.
class AllModLoader : public Component {
public:
    // set in the template
    std::vector<TimingMap> listMapId; // in order; the song begins on the first
    int mapPoolSize = 5;              // how many stages exist at a time, including the current one; at least 2
    Ref<Drawable> curtain;            // hides the change for a moment; may be null

    bool isLoadMapDone = false;
    Signal<const Object&> onStageCreated; // during the song, too, if it has more than `mapPoolSize` stages

    void SetCurrentMap();
    // For a song that isn't played on its own stages: creates the first of them, and takes its singers.
    void BringFirstSingers();

protected:
    void Start() override { StartRoutine(LoadMaps(true)); }
    void Step() override;

private:
    Routine LoadMaps(bool showLoading);
    Routine SwitchToNextMap();

    std::size_t currentMapIndex = 0;
    bool isSwitchingMap = false;

    FIELDS(AllModLoader, Component, listMapId, mapPoolSize, curtain)
};

}
