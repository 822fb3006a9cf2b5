#pragma once
#include "engine/base/asset.h"
#include "game/progression/activity/game_activity.h"
#include <string>

namespace turnsong {
using namespace engine;

// An event that an animation sends while it plays. Assets with the same `eventId` are the same event.
class ActionEvent : public Asset {
public:
    std::string eventId;

    FIELDS(ActionEvent, Asset, eventId)
};

struct ActionEventActivityData : IFilterContext {
    explicit ActionEventActivityData(std::shared_ptr<const ActionEvent> event) : Event(std::move(event)) {}

    const std::shared_ptr<const ActionEvent> Event;
};

class ActionEventActivity : public GameActivity {
public:
    explicit ActionEventActivity(std::shared_ptr<const ActionEvent> event) : Event(std::move(event)) {}

    const std::shared_ptr<const ActionEvent> Event;

    std::unique_ptr<IFilterContext> Context() const override {
        return std::make_unique<ActionEventActivityData>(Event);
    }
};

}
