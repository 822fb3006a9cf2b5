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

    void Run() const;

    FIELDS(Call, NoBase, target, operation, argument, isOn)
};

// What happens at an event: first the calls that the scene lists, in order, then the listeners that code added.
// Scenes write it as a list: "onClick": [{"target": "lamp", "operation": "Flicker", "argument": 3}]
class EventList {
public:
    std::vector<Call> calls;

    Signal<>::Id Add(const Thing* owner, std::function<void()> run) { return listeners.Add(owner, std::move(run)); }
    void Remove(Signal<>::Id id) { listeners.Remove(id); }
    void RemoveAll() { listeners.RemoveAll(); } // of code; the scene's calls stay
    void SwitchOffCalls();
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
