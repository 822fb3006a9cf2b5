#pragma once
#include "engine/base/log.h"
#include "game/cosmetics/wardrobe.h"

namespace turnsong {

// Loads the item of this kind that the player is wearing. It must be a template with a component T. Leaves `into`
// unchanged if the player uses the default or if loading fails. The load is a routine of its own, so an exception in it
// doesn't end the caller.
template<class T> Routine LoadItemInUse(Ref<Component> host, std::string prefix, std::shared_ptr<Template>& into) {
    const Routine load = host->StartRoutine(Wardrobe::Instance().LoadInUse(prefix, host));
    co_yield load;
    const auto* loaded = load.As<AssetLoadResult>();
    if (!loaded) co_return; // the default is in use, or an error was logged
    if (loaded->As<T>()) into = std::dynamic_pointer_cast<Template>(loaded->LoadedObject);
    else LogError("{} has no {}", loaded->LoadedObject->name, NameOfClass(typeid(T)));
}

}
