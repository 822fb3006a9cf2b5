#include "game/ui/widgets/shade.h"
#include "engine/base/register.h"
#include <algorithm>

namespace turnsong {

bool Shade::IsUp() {
    return std::ranges::any_of(known, [](const Ref<Shade>& one) { return one && one->IsOn(); });
}

void Shade::Enable() {
    std::erase_if(known, [this](const Ref<Shade>& one) { return !one || one.Get() == this; });
    known.push_back(this);
}

REGISTER(Shade)

}
