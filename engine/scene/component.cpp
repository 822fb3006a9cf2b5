#include "engine/scene/component.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"

namespace engine {

REGISTER(Component)

void Component::SetEnabled(bool enabled) {
    if (isEnabled == enabled) return;
    isEnabled = enabled;
    if (object && object->game) object->Switch(*this);
}

Routine Component::StartRoutine(Routine routine) {
    if (IsGone() || !object || !object->IsActiveInTree()) {
        LogWarning("{} on {} is switched off: its routine doesn't begin", type ? type->name : "a component",
                   object ? PathOf(*object) : "no object");
        routine.Stop();
        return routine;
    }
    object->hasRoutines = true;
    return object->game->routines.Start(std::move(routine), object, this);
}

void Component::Destroy() {
    if (IsGone()) return;
    if (!object->game) return DestroyNow();
    Vanish();
    object->game->doomedComponents.push_back(this);
}

void Component::DestroyNow() {
    Game* game = object->game;
    if (!game) { // part of a template, so none of its hooks ever ran
        std::erase_if(object->components, [this](const auto& c) { return c.get() == this; });
        return;
    }
    const bool isNew = !IsGone();
    Vanish();
    RunGoneHooks();
    if (isNew) game->doomedComponents.push_back(this);
}

void Component::RunGoneHooks() {
    Game& game = *object->game;
    if (object->hasRoutines) game.routines.StopAllOf(this);
    if (isOn) {
        isOn = false;
        game.Guard(*this, [this] { Disable(); });
    }
    if (isAwake) {
        isAwake = false;
        game.Guard(*this, [this] { Gone(); });
    }
}

}
