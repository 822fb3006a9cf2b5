#pragma once
#include "engine/base/signal.h"
#include "engine/scene/component.h"

namespace engine {

// One entry that was made in a scene: an operation of a component, with one constant argument.
struct Call {
    Ref<Component> target;
    std::string operation;
    Argument argument;
    bool isOn = true;
    std::string inScene; // instead of a target: a type that there is one of wherever this is placed, "GameController"

    void Run() const;
    std::string Fault() const; // why it can't work, or ""

    FIELDS(Call, NoBase, target, operation, argument, isOn, inScene)
};

// What happens at an event: first the calls that the scene lists, in order, then the listeners that code added.
// Scenes write it as a list: "onClick": [{"target": "lamp", "operation": "Flicker", "argument": 3}]
class EventList {
public:
    std::vector<Call> calls;

    Signal<>::Id Add(const Thing* owner, std::function<void()> run) { return listeners.Add(owner, std::move(run)); }
    // Replaces what the same owner added before, and leaves the rest.
    Signal<>::Id Set(const Thing* owner, std::function<void()> run) { return listeners.Set(owner, std::move(run)); }
    void Remove(Signal<>::Id id) { listeners.Remove(id); }
    void RemoveAll() { listeners.RemoveAll(); } // of code; the scene's calls stay
    void SwitchOffCalls();
    void Take(EventList& other); // the calls of another list, which has none from now on
    void Invoke() const;

    EventList() = default;
    EventList(const EventList& other) : calls(other.calls) {} // a copy carries what the scene listed
    EventList& operator=(const EventList& other) {
        calls = other.calls;
        return *this;
    }

private:
    Signal<> listeners;

    FIELDS(EventList, NoBase, calls)
};

}
