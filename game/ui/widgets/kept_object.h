#pragma once
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"

namespace turnsong {
using namespace engine;

// The one component of its kind that every scene shares, on an object made from its template when it is first asked
// for. Without that template it does its work unseen.
template<class T> T& KeptFromTemplate(Ref<T>& instance, const char* path) {
    if (instance) return *instance;
    Object& root = The<Game>().root;
    const auto original = The<Resources>().Find<Template>(path);
    Object* made = original ? Instantiate(*original->object, &root) : root.AddNew(path);
    instance = made->GetOrAdd<T>();
    return *instance;
}

}
