#pragma once
#include "engine/base/log.h"
#include "game/cosmetics/wardrobe.h"

namespace turnsong {

// What the player has chosen of a kind: a template with such a component. None, if he hasn't, or it can't be had. The load
// runs by itself: if it breaks, who waits for it goes on.
template<class T> Routine LoadWorn(Ref<Component> host, std::string prefix, std::shared_ptr<Template>& into) {
    const Routine load = host->StartRoutine(Wardrobe::Instance().LoadInUse(prefix, host));
    co_yield load;
    const auto* loaded = load.As<AssetLoadResult>();
    if (!loaded) co_return; // the log tells why
    if (loaded->As<T>()) into = std::dynamic_pointer_cast<Template>(loaded->LoadedObject);
    else LogError("{} has no {}", loaded->LoadedObject->name, NameOfClass(typeid(T)));
}

}
