#include "engine/scene/event_list.h"
#include "engine/base/log.h"
#include "engine/base/register.h"

namespace engine {

REGISTER(Call)
REGISTER(EventList)

void Call::Run() const {
    if (!target) return;
    const Operation* found = target->type->FindOperation(operation);
    if (!found) throw std::runtime_error(std::string(target->type->name) + " has no operation " + operation);
    found->call(BeginOf(*target), argument);
}

void EventList::SwitchOffCalls() {
    for (Call& call : calls) call.isOn = false;
}

void EventList::Invoke() const {
    const auto now = calls;
    for (const Call& call : now) {
        if (!call.isOn) continue;
        try {
            call.Run();
        } catch (const std::exception& error) {             // one broken entry doesn't keep the others from running
            LogError("{}: {}", call.operation, error.what());
        }
    }
    listeners.Invoke();
}

}
