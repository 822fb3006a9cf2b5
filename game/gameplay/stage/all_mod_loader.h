#pragma once
#include "engine/draw/drawable.h"

namespace turnsong {
using namespace engine;

// A stage that a song comes to at some time.
struct TimingMap {
    float time = 0;    // seconds of the song
    std::string mapId; // maps/<map id>
    Ref<Object> map;   // made ahead, and switched off

    FIELDS(TimingMap, NoBase, time, mapId)
};

// Lets a song wander from stage to stage while it plays. It sits beside the song's own MapData, which takes over the
// singers of each stage in turn.
class AllModLoader : public Component {
public:
    // set in the template
    std::vector<TimingMap> listMapId; // in order; the first is there from the beginning
    int mapPoolSize = 5;              // how many are made ahead, with the current one
    Ref<Drawable> curtain;            // hides the change for a moment; may be missing

    bool isLoadMapDone = false;

    void SetCurrentMap();
    void BringFirstSingers(); // to a stage that gives its song to another one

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
