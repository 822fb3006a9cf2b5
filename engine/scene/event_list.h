#pragma once
#include "engine/base/signal.h"
#include "engine/scene/component.h"

namespace engine {

// One entry of an EventList in a scene: an operation of a component, with a constant argument.
struct Call {
    Ref<Component> target;
    std::string operation;
    Argument argument;
    bool isOn = true;
    // For templates that are used in several scenes: a component type instead of a target, such as "GameController".
    // Calls the first active one in the game.
    std::string inScene;

    void Run() const;
    std::string Fault() const; // why it can't work, or ""

    FIELDS(Call, NoBase, target, operation, argument, isOn, inScene)
};

// An event that a scene can react to. Invoke first runs the calls that the scene lists, in order, and then the
// listeners that code has added. In a scene it is a list:
//     "onClick": [{"target": "lamp", "operation": "Flicker", "argument": 3}]
class EventList {
public:
    std::vector<Call> calls;

    Signal<>::Id Add(const Thing* owner, std::function<void()> run) { return listeners.Add(owner, std::move(run)); }
    // Replaces what the same owner added before, and leaves the rest.
    Signal<>::Id Set(const Thing* owner, std::function<void()> run) { return listeners.Set(owner, std::move(run)); }
    void Remove(Signal<>::Id id) { listeners.Remove(id); }
    void RemoveAll() { listeners.RemoveAll(); } // removes the listeners added by code; the scene's calls stay
    void SwitchOffCalls();
    void Append(EventList& other); // moves the calls of another list to the end of this one
    void Invoke() const;

    EventList() = default;
    EventList(const EventList& other) : calls(other.calls) {} // the copy has no listeners
    EventList& operator=(const EventList& other) {
        calls = other.calls;
        return *this;
    }

private:
    Signal<> listeners;

    FIELDS(EventList, NoBase, calls)
};

}
