#pragma once
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

int LayerNamed(std::string_view name); // "Default" is 0; a new name makes a new layer
const std::string& NameOfLayer(int layer);

// A place in the tree of a scene that holds components and other objects.
//
// Templates are objects without a game: live prototypes that never wake. Their fields and components can be read
// and written before they are cloned.
class Object : public Thing {
public:
    explicit Object(std::string name = "") : name(std::move(name)) {}
    ~Object() override;

    std::string name, tag;
    int layer = 0;

    Vec3 position, rotation, scale{1, 1, 1}; // within the parent; rotation in degrees

    Object* parent = nullptr;
    Game* game = nullptr; // none: a template
    std::vector<std::unique_ptr<Component>> components;
    std::vector<std::unique_ptr<Object>> children; // drawn and stepped in this order

    // Whether it is there for the player: its own flag, and that of all above it.
    bool IsActive() const { return isActive; }
    bool IsActiveInTree() const { return game && !isDoomed && isActive && (!parent || parent->IsActiveInTree()); }
    void SetActive(bool isActive);

    // Placement in the world
    Matrix WorldMatrix() const;
    Vec3 WorldPosition() const { return WorldMatrix().origin; }
    void SetWorldPosition(Vec3);
    Vec3 ToWorld(Vec3 p) const { return WorldMatrix() * p; }
    Vec3 ToLocal(Vec3 world) const { return WorldMatrix().Inverse() * world; }

    // The tree
    Object* Add(std::unique_ptr<Object> child); // the child wakes within the call
    Object* AddNew(std::string name);
    void SetParent(Object* parent, bool keepsWorldPlace = true);
    int Index() const;                          // among its parent's children
    void SetIndex(int index);                   // -1: last, drawn over the others
    Object* Child(std::string_view path) const; // "a/b", inactive ones too; none if there is none

    // Components: on this object, on it or the nearest above, on it and all below in tree order.
    // T may be a base class or an interface.
    template<class T> T* Get() const;
    template<class T> T& Need() const; // throws if there is none: the step ends, and the log says who lacks what
    template<class T> T* GetAbove() const;
    template<class T> T* GetBelow(bool withInactive = false) const;
    template<class T> std::vector<T*> GetAllBelow(bool withInactive = false) const;
    template<class T> std::vector<T*> GetAll() const;
    template<class T> T* Add() { return static_cast<T*>(Add(T::ItsType())); }
    template<class T> T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    Component* Add(const Type&); // wakes within the call, unless this is a template

    // From now on references to it test false and searches pass it by; its hooks run at the frame's end.
    void Destroy();
    void DestroyNow(); // all of it within the call

private:
    friend class Component;
    friend class Game;
    friend struct Copying;

    void Refresh();
    void WakeAll();
    void Wake(Component&);
    void SwitchAll();
    void Switch(Component&); // enables or disables it if it should be otherwise
    template<class F> void ForEachChild(F run);
    void JoinGame(Game*);
    void VanishAll();
    void RunGoneHooks();
    std::unique_ptr<Object> Leave(); // out of its parent's children
    void TakePlace(Matrix inParent);
    template<class T> void Collect(std::vector<T*>& found, bool withInactive) const;

    bool isActive = true, isDoomed = false, hasRoutines = false;
    bool isOn = false; // its components were switched on, as far as they are enabled
};

// A copy with the fields that its components list. Links within the tree lead to the copies, others and assets
// are shared; routines, tweens and listeners stay with the original.
std::unique_ptr<Object> Clone(const Object&);

std::string PathOf(const Object&); // "Game/stage/singer", for messages
[[noreturn]] void ThrowLacking(const Object&, const std::type_info& what);

// A clone under a parent, named with "(Clone)", awake when it comes back.
Object* Instantiate(const Object& original, Object* parent);

// Copies the fields that both list, a base component's into a derived one for example.
void CopyFields(const Component& from, Component& to);

// For one that takes another's place: links from the tree to the old object lead to the next one, to its component of the
// same kind, and to its child of the same name. Those to what it lacks stay.
void TakeOverLinks(Object& tree, const Object& old, const Object& next);

template<class T> T* Object::Get() const {
    for (const auto& component : components) {
        if (component->IsGone()) continue;
        if (auto found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
}

template<class T> T& Object::Need() const {
    if (T* found = Get<T>()) return *found;
    ThrowLacking(*this, typeid(T));
}

template<class T> std::vector<T*> Object::GetAll() const {
    std::vector<T*> found;
    for (const auto& component : components) {
        if (component->IsGone()) continue;
        if (auto one = dynamic_cast<T*>(component.get())) found.push_back(one);
    }
    return found;
}

template<class T> T* Object::GetAbove() const {
    for (const Object* at = this; at; at = at->parent)
        if (auto found = at->Get<T>()) return found;
    return nullptr;
}

template<class T> T* Object::GetBelow(bool withInactive) const {
    if (IsGone() || (!withInactive && !isActive)) return nullptr;
    if (auto found = Get<T>()) return found;
    for (const auto& child : children)
        if (auto found = child->GetBelow<T>(withInactive)) return found;
    return nullptr;
}

template<class T> void Object::Collect(std::vector<T*>& found, bool withInactive) const {
    if (IsGone() || (!withInactive && !isActive)) return;
    for (T* one : GetAll<T>()) found.push_back(one);
    for (const auto& child : children) child->Collect(found, withInactive);
}

template<class T> std::vector<T*> Object::GetAllBelow(bool withInactive) const {
    std::vector<T*> found;
    Collect(found, withInactive);
    return found;
}

}
