#pragma once
#include "engine/draw/drawable.h"
#include "engine/motion/animator.h"
#include "engine/scene/object.h"
#include "engine/ui/controls.h"
#include <functional>

// Helpers for scene objects, in addition to the functions of Object itself (GetOrAdd, Child).
namespace turnsong {
using namespace engine;

namespace SceneObjectExtensions {

// Returns the first descendant that passes the test, depth first, or null.
Object* FindDescendant(const Object&, const std::function<bool(const Object&)>& test);
Object* FindDescendantByName(const Object&, std::string_view name); // ignores case and surrounding spaces

// Returns the child with this name. If there is none, creates it as a copy of `original`, or as an empty object.
// Without a parent, the game's root is used.
Object* FindOrCreate(const std::string& name, Object* parent = nullptr, const Object* original = nullptr);

}

namespace CommonExtensions {

void SetParentResetScale(Object& child, Object& parent); // the child keeps its world position, but not its size
void DestroyAllChildren(Object&);
template<class T> void DestroyChildrenWithComponent(Object& object) { // may also destroy `object` itself
    for (T* component : object.GetAllBelow<T>()) component->object->Destroy();
}
template<class T> void DestroyComponentImmediate(Object& object) {
    if (T* component = object.Get<T>()) component->DestroyNow();
}
void ClearButtonListeners(Button&);       // also removes the calls that are set in the scene
float FitSpriteScale(Sprite&, Vec2 size); // sets and returns the largest scale at which the sprite fits

}

namespace TimeUtils {
inline bool HasAnimatorParameter(std::string_view name, const Animator* animator) {
    return animator && (animator->HasTrigger(name) || animator->HasFloat(name));
}
}

}
