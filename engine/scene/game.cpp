#include "engine/scene/game.h"
#include "engine/base/log.h"
#include <algorithm>

namespace engine {

constexpr double FIXED_STEP_LENGTH = 0.02; // seconds of game time

Game::Game(Clock& clock)
    : clock(clock), routines(clock), fixedSteps{FIXED_STEP, &Component::FixedStep},
      frameSteps{FRAME_STEP, &Component::Step}, lateSteps{LATE_STEP, &Component::LateStep} {
    root.game = this;
    root.isOn = true;
    routines.onError = [this](const void* owner, std::exception_ptr error) {
        try {
            std::rethrow_exception(error);
        } catch (const std::exception& e) {
            Report(static_cast<const Component*>(owner), e);
        }
    };
}

Game::~Game() { Close(); }

void Game::Close() {
    while (!root.children.empty()) root.children.back()->DestroyNow();
    for (std::size_t i = 0; i < root.components.size(); ++i) root.components[i]->DestroyNow();
    routines.StopAllOn(&root);
    FreeDestroyed();
}

void Game::Frame(double seconds) {
    clock.Advance(seconds);
    onBegin.Invoke();
    for (fixedTimeLeft += clock.delta; fixedTimeLeft >= FIXED_STEP_LENGTH; fixedTimeLeft -= FIXED_STEP_LENGTH) {
        RunSteps(fixedSteps);
        RunRoutines(Wait::FixedStep);
    }
    RunSteps(frameSteps);
    RunRoutines(Wait::Frame);
    RunStarts();
    onMotion.Invoke();
    RunSteps(lateSteps);
    RunRoutines(Wait::FrameEnd);
    RunStarts();
    FreeDestroyed();
    RunStarts();
    onEnd.Invoke();
}

Routine Game::StartRoutine(Routine routine) { return routines.Start(std::move(routine), &root); }

Object* Game::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const auto search = [&](const auto& self, const Object& object) -> Object* {
        for (const auto& child : object.children) {
            if (child->IsGone() || !child->IsActive()) continue;
            if (child->name == path.substr(0, slash)) {
                Object* found = slash == path.npos ? child.get() : child->Child(path.substr(slash + 1));
                if (found) return found;
            }
            if (Object* found = self(self, *child)) return found;
        }
        return nullptr;
    };
    return search(search, root);
}

void Game::RunStarts() {
    for (std::size_t i = 0; i < starting.size(); ++i) { // grows if a Start enables other components
        Component* component = starting[i];
        if (component->hasStarted || !component->IsOn()) continue;
        component->hasStarted = true;
        for (StepList* list : {&fixedSteps, &frameSteps, &lateSteps}) {
            if (!(component->type->steps & list->kind)) continue;
            list->components.push_back(component);
            list->isSorted = false;
        }
        Guard(*component, [&] { component->Start(); });
    }
    starting.clear();
}

void Game::RunSteps(StepList& list) {
    RunStarts();
    if (!list.isSorted) {
        std::ranges::sort(list.components, {}, [](const Component* c) { return std::pair(c->StepOrder(), c->born); });
        list.isSorted = true;
    }
    for (std::size_t i = 0, count = list.components.size(); i < count; ++i) {
        Component* component = list.components[i];
        if (component->IsOn()) Guard(*component, [&] { (component->*list.step)(); });
    }
}

void Game::RunRoutines(Wait::Kind phase) {
    RunStarts();
    routines.Run(phase);
}

void Game::FreeDestroyed() {
    for (std::size_t c = 0, o = 0; c < doomedComponents.size() || o < doomedObjects.size();) {
        if (c < doomedComponents.size()) {
            doomedComponents[c++]->RunGoneHooks(); // which may destroy others
            continue;
        }
        Object* object = doomedObjects[o++];
        object->RunGoneHooks();
        if (object->parent) deadObjects.push_back(object->Leave());
    }
    if (doomedComponents.empty() && deadObjects.empty()) return;

    const auto isGone = [](const Component* component) { return component->IsGone(); };
    std::erase_if(starting, isGone);
    for (StepList* list : {&fixedSteps, &frameSteps, &lateSteps}) std::erase_if(list->components, isGone);
    for (Component* component : doomedComponents)
        std::erase_if(component->object->components, [&](const auto& c) { return c.get() == component; });
    doomedComponents.clear();
    doomedObjects.clear();
    deadObjects.clear();
}

// A step that fails usually does so every time, and would flood the log. So an error is logged again only if it hasn't
// occurred for a second.
void Game::Report(const Component* who, const std::exception& error) {
    constexpr double quietTime = 1;
    std::erase_if(faults, [this](const auto& fault) { return clock.unscaled > fault.second + quietTime; });
    const std::string place = who ? Format("{} on {}", who->type->name, PathOf(*who->object)) : "a routine";
    const auto [fault, isNew] = faults.insert_or_assign(place + ": " + error.what(), clock.unscaled);
    if (isNew) LogError("{}", fault->first);
}

}
