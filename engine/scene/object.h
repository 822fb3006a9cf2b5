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

// A node in the tree of a scene. It has components and child objects.
//
// Templates are objects without a game. They only serve as originals for clones, so none of their components' hooks is
// ever called. Their fields and components can be read, and changed for later clones.
class Object : public Thing {
public:
    explicit Object(std::string name = "") : name(std::move(name)) {}
    ~Object() override;

    std::string name, tag;
    int layer = 0;

    Vec3 position, rotation, scale{1, 1, 1}; // relative to the parent; rotation in degrees

    Object* parent = nullptr;
    Game* game = nullptr; // null for templates
    std::vector<std::unique_ptr<Component>> components;
    std::vector<std::unique_ptr<Object>> children; // drawn in this order

    // An object is only active in the tree if all its ancestors are active, too.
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
    Object* Add(std::unique_ptr<Object> child); // calls Wake before it returns, if the child is active in the tree
    Object* AddNew(std::string name);
    void SetParent(Object* parent, bool keepsWorldPlace = true);
    int Index() const;                          // position among the parent's children
    void SetIndex(int index);                   // -1: last, drawn over the others
    Object* Child(std::string_view path) const; // "a/b"; finds inactive ones, too; null if there is none

    // Components. Get returns null if there is none. Need throws: the current hook ends, and the error is logged.
    // Functions with Above also search the ancestors, nearest first; functions with Below also search the descendants,
    // in tree order. T can be a base class or an interface.
    template<class T> T* Get() const;
    template<class T> T& Need() const;
    template<class T> T* GetAbove() const;
    template<class T> T& NeedAbove() const;
    template<class T> T* GetBelow(bool withInactive = false) const;
    template<class T> T& NeedBelow(bool withInactive = false) const;
    template<class T> std::vector<T*> GetAllBelow(bool withInactive = false) const;
    template<class T> std::vector<T*> GetAll() const;
    template<class T> T* Add() { return static_cast<T*>(Add(T::ItsType())); }
    template<class T> T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    Component* Add(const Type&); // wakes the component before it returns, unless the object is inactive or a template

    // Refs to the object test false immediately, and searches skip it. Its last hooks run at the end of the frame.
    void Destroy();
    void DestroyNow(); // runs these hooks immediately

private:
    friend class Component;
    friend class Game;
    friend struct Copying;

    void Refresh();
    void WakeAll();
    void Wake(Component&);
    void SwitchAll();
    void Switch(Component&); // calls Enable or Disable if Component::isOn has to change
    template<class F> void ForEachChild(F run);
    void JoinGame(Game*);
    void VanishAll();
    void RunGoneHooks();
    std::unique_ptr<Object> Leave(); // removes it from its parent's children
    void TakePlace(Matrix inParent);
    template<class T> void Collect(std::vector<T*>& found, bool withInactive) const;

    bool isActive = true, isDoomed = false, hasRoutines = false;
    bool isOn = false; // IsActiveInTree() when its components were last switched on or off
};

// Copies an object with all its descendants, and the fields that their components list. Links within this tree then
// point to the copies, and all others to the same targets as before. Assets are shared. Routines, tweens and listeners
// aren't copied.
std::unique_ptr<Object> Clone(const Object&);

std::string PathOf(const Object&); // "Game/stage/singer", for messages
[[noreturn]] void ThrowLacking(const Object&, const std::type_info& what, const char* where = "");

// Clones an object below a parent, and appends "(Clone)" to its name. Calls Wake on the clone's components before it
// returns, if the clone is active in the tree.
Object* Instantiate(const Object& original, Object* parent);

// Copies the fields that both classes list, for example from a base component to a derived one.
void CopyFields(const Component& from, Component& to);

// For an object `next` that replaces `old`. Makes all links in the tree that point to `old` point to `next`. Links to
// components and children of `old` then lead to components of the same kind and children of the same name in `next`. If
// there are none, links stay as they are, but event calls may go to any component of `next`.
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

template<class T> T& Object::NeedAbove() const {
    if (T* found = GetAbove<T>()) return *found;
    ThrowLacking(*this, typeid(T), " above it");
}

template<class T> T& Object::NeedBelow(bool withInactive) const {
    if (T* found = GetBelow<T>(withInactive)) return *found;
    ThrowLacking(*this, typeid(T), " below it");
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
