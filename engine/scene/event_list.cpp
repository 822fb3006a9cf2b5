#include "engine/scene/event_list.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/scene/game.h"

namespace engine {

REGISTER(Call)
REGISTER(EventList)

namespace {

bool Knows(const Component& component, const std::string& operation) {
    return !component.IsGone() && component.type->FindOperation(operation);
}

// Finds the component with this operation: the target, or another one on its object, because a scene may name just the
// object.
Component* FindCalled(Component& target, const std::string& operation) {
    if (Knows(target, operation)) return &target;
    for (const auto& other : target.object->components)
        if (Knows(*other, operation)) return other.get();
    return nullptr;
}

Component* FindInScene(const std::string& type) {
    const Type* wanted = FindType(type);
    for (Component* component : The<Game>().FindAll<Component>())
        if (wanted && component->type->Is(*wanted)) return component;
    throw Missing("there is no " + type + " here");
}

}

void Call::Run() const {
    Component* named = inScene.empty() ? target.Get() : FindInScene(inScene);
    if (!named) return;
    Component* called = FindCalled(*named, operation);
    if (!called) throw std::runtime_error(named->object->name + " has no operation " + operation);
    called->type->FindOperation(operation)->call(BeginOf(*called), argument);
}

std::string Call::Fault() const {
    const Type* type = FindType(inScene);
    if (!inScene.empty() && !type) return "there is no type " + inScene;
    if (!type) {
        if (!target) return "";
        const Component* called = FindCalled(*target, operation);
        type = called ? called->type : target->type;
    }
    if (const Operation* known = type->FindOperation(operation)) return known->Fault(argument);
    return (inScene.empty() ? "its target" : inScene) + " has no operation " + operation;
}

void EventList::Append(EventList& other) {
    calls.insert(calls.end(), other.calls.begin(), other.calls.end());
    other.calls.clear();
}

void EventList::SwitchOffCalls() {
    for (Call& call : calls) call.isOn = false;
}

void EventList::Invoke() const {
    for (std::size_t i = 0, count = calls.size(); i < count && i < calls.size(); ++i) {
        if (!calls[i].isOn) continue;
        const Call call = calls[i]; // a copy, because the call may change the list
        try {
            call.Run();
        } catch (const std::exception& error) { // one broken entry doesn't keep the others from running
            LogError("{}: {}", call.operation, error.what());
        }
    }
    listeners.Invoke();
}

}
