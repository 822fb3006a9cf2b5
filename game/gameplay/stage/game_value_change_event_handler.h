#pragma once
#include "engine/scene/event_list.h"
#include <vector>

namespace turnsong {
using namespace engine;

// What happens when a value is in the range from `min` (included) to `max` (excluded).
struct GameValueChangeEventData {
    float min = 0, max = 0;
    EventList trigger;

    FIELDS(GameValueChangeEventData, NoBase, min, max, trigger)
};

// Triggers an event for the range that a value is in. If ranges overlap, the first one counts. Events of a stage can
// call it with any value. The classes below get theirs from the game, and only react when a value enters a range.
class GameValueChangeEventHandler : public Component {
public:
    std::vector<GameValueChangeEventData> listEvents; // set in the template

    float lastValue = 0; // the classes below set it at the start, so that the initial value triggers nothing

    virtual void OnGameValueChange(float value);
    void TriggerEvent(); // for lastValue

protected:
    void TriggerOnEntering(float value);

private:
    const GameValueChangeEventData* BandOf(float value) const;

    FIELDS(GameValueChangeEventHandler, Component, listEvents)
    OPERATIONS(OnGameValueChange, TriggerEvent)
};

// Reacts to the accuracy, in percent.
class GameAccuracyHandler : public GameValueChangeEventHandler {
public:
    void OnGameValueChange(float value) override { TriggerOnEntering(value); }

protected:
    void Start() override;

private:
    FIELDS(GameAccuracyHandler, GameValueChangeEventHandler)
};

// Reacts to the health, as a share of its maximum.
class GameHealthChangeEventHandler : public GameValueChangeEventHandler {
public:
    void OnGameValueChange(float value) override { TriggerOnEntering(value); }

protected:
    void Start() override;

private:
    FIELDS(GameHealthChangeEventHandler, GameValueChangeEventHandler)
};

}
