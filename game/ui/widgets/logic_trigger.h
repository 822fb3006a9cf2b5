#pragma once
#include "engine/scene/event_list.h"
#include "game/core/game_mode.h"
#include "game/core/objects/do_trigger.h"

namespace turnsong {

// A trigger that calls event lists of the scene: when it is fired, started, enabled, disabled or destroyed.
class LogicTrigger : public DoTrigger {
public:
    // set in the scene
    EventList OnTrigger, OnStart, OnEnableEvent, OnDisableEvent, OnDestroyEvent;

    void Trigger() override { OnTrigger.Invoke(); }

protected:
    void Enable() override { OnEnableEvent.Invoke(); }
    void Start() override { OnStart.Invoke(); }
    void Disable() override { OnDisableEvent.Invoke(); }
    void Gone() override { OnDestroyEvent.Invoke(); }

    FIELDS(LogicTrigger, DoTrigger, OnTrigger, OnStart, OnEnableEvent, OnDisableEvent, OnDestroyEvent)
};

// Fires at the start of a scene if the difficulty is in `difficultyLevels`.
class DifficultyTrigger : public LogicTrigger {
public:
    std::vector<DifficultMode> difficultyLevels;

protected:
    void Start() override;

    FIELDS(DifficultyTrigger, LogicTrigger, difficultyLevels)
};

}
