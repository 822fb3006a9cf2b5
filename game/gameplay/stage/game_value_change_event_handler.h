#pragma once
#include "engine/scene/event_list.h"
#include <vector>

namespace turnsong {
using namespace engine;

// What happens when a value of the run enters the range from `min` (included) to `max` (excluded).
struct GameValueChangeEventData {
    float min = 0, max = 0;
    EventList trigger;

    FIELDS(GameValueChangeEventData, NoBase, min, max, trigger)
};

// Lets a stage react to the player's performance: triggers an event whenever a value enters a range. If ranges overlap,
// the first one counts.
class GameValueChangeEventHandler : public Component {
public:
    std::vector<GameValueChangeEventData> listEvents; // set in the scene

    float lastValue = 0; // set at the start, so that the initial value triggers nothing

    void OnGameValueChange(float value);

private:
    const GameValueChangeEventData* BandOf(float value) const;

    FIELDS(GameValueChangeEventHandler, Component, listEvents)
};

// Reacts to the accuracy, in percent.
class GameAccuracyHandler : public GameValueChangeEventHandler {
protected:
    void Start() override;

private:
    FIELDS(GameAccuracyHandler, GameValueChangeEventHandler)
};

// Reacts to the health, as a share of its maximum.
class GameHealthChangeEventHandler : public GameValueChangeEventHandler {
protected:
    void Start() override;

private:
    FIELDS(GameHealthChangeEventHandler, GameValueChangeEventHandler)
};

}
