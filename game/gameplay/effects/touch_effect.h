#pragma once
#include "engine/draw/particles.h"
#include "game/core/objects/do_trigger.h"

namespace turnsong {

// The splash of a perfect hit, and of the hold that follows it.
class TouchEffect : public Component {
public:
    using Triggers = std::vector<Ref<DoTrigger>>;

    // set in the template
    std::string id = "default";   // effects of one id share a pool
    float time = 1;               // duration in seconds
    Ref<Particles> particle;      // played together with those below it that have `playsAtOnce`
    std::vector<Color> colorLane; // colours of the particles, by lane
    // Each list has 4 triggers, one for each lane, or 8. With 8, lane n has the triggers n and n + 4, and one of the
    // two is chosen at random.
    Triggers listTrigger, listTriggerLongStart, listTriggerLongEnd;
    Triggers listTriggerStop;

    void Play(int lane);
    void PlayLongStart(int lane);
    void PlayLongEnd(int lane);
    void Stop(int index);
    void SetEffectDirection(bool isFlipped);
    void SetColorId(int lane);

private:
    FIELDS(TouchEffect, Component, id, time, particle, colorLane, listTrigger, listTriggerLongStart, listTriggerLongEnd,
           listTriggerStop)
    OPERATIONS(Play, PlayLongStart, PlayLongEnd, Stop, SetEffectDirection, SetColorId)
};

}
