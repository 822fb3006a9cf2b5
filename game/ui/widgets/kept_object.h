#pragma once
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"

namespace turnsong {
using namespace engine;

// Returns the only component of this type, which all scenes share. On first use, creates it from its template. If there
// is no such template, the component works without being visible.
template<class T> T& KeptFromTemplate(Ref<T>& instance, const char* path) {
    if (instance) return *instance;
    Object& root = The<Game>().root;
    const auto original = The<Resources>().Find<Template>(path);
    Object* made = original ? Instantiate(*original->object, &root) : root.AddNew(path);
    instance = made->GetOrAdd<T>();
    return *instance;
}

}
