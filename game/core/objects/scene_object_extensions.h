#pragma once
#include "engine/draw/drawable.h"
#include "engine/motion/animator.h"
#include "engine/scene/object.h"
#include "engine/ui/controls.h"
#include <functional>

// Chores with scene objects. What the engine's objects do themselves (GetOrAdd, Child) isn't repeated here.
namespace turnsong {
using namespace engine;

namespace SceneObjectExtensions {

// The first below an object, depth first, for which the test holds; none if there is none.
Object* FindDescendant(const Object&, const std::function<bool(const Object&)>& test);
Object* FindDescendantByName(const Object&, std::string_view name); // ignores case and outer blanks

// The parent's child of that name, made from the template, or empty, when there is none. No parent: the game's root.
Object* FindOrCreate(const std::string& name, Object* parent = nullptr, const Object* original = nullptr);

}

namespace CommonExtensions {

void SetParentResetScale(Object& child, Object& parent); // keeps its place in the world, not its size
void DestroyAllChildren(Object&);
template<class T> void DestroyChildrenWithComponent(Object& object) { // the object itself included
    for (T* component : object.GetAllBelow<T>()) component->object->Destroy();
}
template<class T> void DestroyComponentImmediate(Object& object) {
    if (T* component = object.Get<T>()) component->DestroyNow();
}
void ClearButtonListeners(Button&);       // those of the scene too
float FitSpriteScale(Sprite&, Vec2 size); // the largest scale that keeps it within

}

namespace TimeUtils {
inline bool HasAnimatorParameter(std::string_view name, const Animator* animator) {
    return animator && (animator->HasTrigger(name) || animator->HasFloat(name));
}
}

}
