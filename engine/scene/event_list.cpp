#include "engine/scene/event_list.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/object.h"

namespace engine {

REGISTER(Call)
REGISTER(EventList)

void Call::Run() const {
    if (!target) return;
    const auto runOn = [this](Component& component) {
        const Operation* found = component.IsGone() ? nullptr : component.type->FindOperation(operation);
        if (found) found->call(BeginOf(component), argument);
        return found != nullptr;
    };
    if (runOn(*target)) return;
    for (const auto& other : target->object->components)
        if (runOn(*other)) return; // a scene names the object
    throw std::runtime_error(target->object->name + " has no operation " + operation);
}

void EventList::SwitchOffCalls() {
    for (Call& call : calls) call.isOn = false;
}

void EventList::Invoke() const {
    for (std::size_t i = 0, count = calls.size(); i < count && i < calls.size(); ++i) {
        if (!calls[i].isOn) continue;
        const Call call = calls[i]; // it may change the list
        try {
            call.Run();
        } catch (const std::exception& error) { // one broken entry doesn't keep the others from running
            LogError("{}: {}", call.operation, error.what());
        }
    }
    listeners.Invoke();
}

}
