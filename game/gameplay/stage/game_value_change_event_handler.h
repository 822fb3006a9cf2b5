#pragma once
#include "engine/scene/event_list.h"
#include <vector>

namespace turnsong {
using namespace engine;

// What happens when a value of the run comes to lie from `min` up to, but not at, `max`.
struct GameValueChangeEventData {
    float min = 0, max = 0;
    EventList trigger;

    FIELDS(GameValueChangeEventData, NoBase, min, max, trigger)
};

// Lets a stage react to how the player is doing: something happens whenever a value enters a band. Of bands that
// overlap, the first counts.
class GameValueChangeEventHandler : public Component {
public:
    std::vector<GameValueChangeEventData> listEvents; // set in the scene

    float lastValue = 0; // where it begins, nothing happens

    void OnGameValueChange(float value);

private:
    const GameValueChangeEventData* BandOf(float value) const;

    FIELDS(GameValueChangeEventHandler, Component, listEvents)
};

// Hears the accuracy in percent.
class GameAccuracyHandler : public GameValueChangeEventHandler {
protected:
    void Start() override;

private:
    FIELDS(GameAccuracyHandler, GameValueChangeEventHandler)
};

// Hears the health as a share of its maximum.
class GameHealthChangeEventHandler : public GameValueChangeEventHandler {
protected:
    void Start() override;

private:
    FIELDS(GameHealthChangeEventHandler, GameValueChangeEventHandler)
};

}
