#include "engine/scene/object.h"
#include "engine/scene/game.h"
#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

std::vector<std::string>& LayerNames() {
    static std::vector<std::string> names{"Default"};
    return names;
}

// The angles of a rotation matrix, in degrees, for a rotation about z, x and y in that order.
Vec3 RotationOf(const Matrix& m) {
    constexpr float degrees = 180 / std::numbers::pi_v<float>;
    const float x = std::asin(std::clamp(-m.z.y, -1.0f, 1.0f));
    if (std::abs(m.z.y) > 0.9999f) return {x * degrees, std::atan2(-m.x.z, m.x.x) * degrees, 0};
    return {x * degrees, std::atan2(m.z.x, m.z.z) * degrees, std::atan2(m.x.y, m.y.y) * degrees};
}

}

int LayerNamed(std::string_view name) {
    auto& names = LayerNames();
    const auto found = std::ranges::find(names, name);
    if (found != names.end()) return int(found - names.begin());
    names.emplace_back(name);
    return int(names.size()) - 1;
}

const std::string& NameOfLayer(int layer) { return LayerNames().at(std::size_t(layer)); }

std::string PathOf(const Object& object) {
    const bool isTop = !object.parent || !object.parent->parent;
    return isTop ? object.name : PathOf(*object.parent) + "/" + object.name;
}

void ThrowLacking(const Object& object, const std::type_info& what, const char* where) {
    throw Missing(PathOf(object) + " has no " + NameOfClass(what) + where);
}

Object::~Object() = default;

// ---- placement

Matrix Object::WorldMatrix() const {
    const Matrix own = Matrix::Of(position, rotation, scale);
    return parent ? parent->WorldMatrix() * own : own;
}

void Object::SetWorldPosition(Vec3 place) { position = parent ? parent->ToLocal(place) : place; }

void Object::SetParent(Object* newParent, bool keepsWorldPlace) {
    if (!newParent) throw Missing(PathOf(*this) + " was to be put below an object that isn't there");
    if (newParent == parent || isDoomed) return;
    for (const Object* above = newParent; above; above = above->parent)
        if (above == this) throw std::logic_error(PathOf(*this) + " can't be put below itself");
    const Matrix world = keepsWorldPlace ? WorldMatrix() : Matrix();
    std::unique_ptr<Object> self = Leave();
    if (keepsWorldPlace) TakePlace(newParent->WorldMatrix().Inverse() * world);
    newParent->Add(std::move(self));
}

// Sets position, rotation and scale from a matrix. A mirrored axis stays mirrored. The rotation stays the same if the x
// or y axis is scaled to 0, because it then has no direction.
void Object::TakePlace(Matrix place) {
    const Vec3 size{place.x.Length(), place.y.Length(), place.z.Length()};
    const bool isMirrored = (place.x.x * place.y.y - place.x.y * place.y.x) * (place.z.z < 0 ? -1.0f : 1.0f) < 0;
    position = place.origin;
    scale = {isMirrored ? -size.x : size.x, size.y, size.z};
    if (size.x == 0 || size.y == 0) return;
    place.x = place.x / scale.x;
    place.y = place.y / size.y;
    place.z = size.z == 0 ? Vec3(0, 0, 1) : place.z / size.z;
    rotation = RotationOf(place);
}

// ---- the tree

Object* Object::Add(std::unique_ptr<Object> child) {
    Object* added = child.get();
    added->parent = this;
    children.push_back(std::move(child));
    if (added->game != game) added->JoinGame(game);
    if (isDoomed) added->Destroy();
    added->Refresh();
    return added;
}

Object* Object::AddNew(std::string childName) { return Add(std::make_unique<Object>(std::move(childName))); }

void Object::JoinGame(Game* newGame) {
    game = newGame;
    for (const auto& child : children) child->JoinGame(newGame);
}

std::unique_ptr<Object> Object::Leave() {
    auto& siblings = parent->children;
    const auto self = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
    std::unique_ptr<Object> taken = std::move(*self);
    siblings.erase(self);
    parent = nullptr;
    return taken;
}

int Object::Index() const {
    if (!parent) return 0;
    return int(std::ranges::find(parent->children, this, &std::unique_ptr<Object>::get) - parent->children.begin());
}

void Object::SetIndex(int index) {
    auto& siblings = parent->children;
    const int last = int(siblings.size()) - 1;
    const int to = index < 0 || index > last ? last : index, from = Index();
    const auto begin = siblings.begin();
    if (from < to) std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else std::rotate(begin + to, begin + from, begin + from + 1);
}

Object* Object::Child(std::string_view path) const {
    const std::size_t slash = path.find('/');
    for (const auto& child : children) {
        if (child->IsGone() || child->name != path.substr(0, slash)) continue;
        if (slash == path.npos) return child.get();
        if (Object* found = child->Child(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Component* Object::Add(const Type& type) {
    if (!type.make || !type.Is(Component::ItsType()))
        throw std::logic_error(std::string(type.name) + " is no component");
    components.emplace_back(static_cast<Component*>(type.make()));
    Component* added = components.back().get();
    added->object = this;
    added->type = &type;
    if (isDoomed) added->Vanish();
    if (IsActiveInTree()) Wake(*added);
    Switch(*added);
    return added;
}

// ---- switching on and off

void Object::SetActive(bool active) {
    if (isActive == active) return;
    isActive = active;
    Refresh();
}

void Object::Refresh() {
    if (!game) return;
    if (IsActiveInTree()) WakeAll();
    const bool isTreeWaking = parent && parent->IsActiveInTree() && !parent->isOn;
    if (!isTreeWaking) SwitchAll(); // otherwise the parent enables the whole tree at once
}

// Visits the children that exist at the start, since hooks may add, move and destroy some. The pointers stay valid,
// because destroyed objects are freed at the end of the frame.
template<class F> void Object::ForEachChild(F run) {
    std::vector<Object*> now;
    now.reserve(children.size());
    for (const auto& child : children) now.push_back(child.get());
    for (Object* child : now)
        if (child->parent == this) run(*child);
}

// Uses an index, because a Wake may add components.
void Object::WakeAll() {
    if (!isActive || isDoomed) return;
    for (std::size_t i = 0; i < components.size(); ++i) Wake(*components[i]);
    ForEachChild([](Object& child) { child.WakeAll(); });
}

void Object::Wake(Component& component) {
    if (component.isAwake || component.IsGone()) return;
    component.isAwake = true;
    game->Guard(component, [&] { component.Wake(); });
}

void Object::SwitchAll() {
    isOn = IsActiveInTree();
    if (!isOn && hasRoutines) {
        hasRoutines = false;
        game->routines.StopAllOn(this);
    }
    const bool wasOn = isOn;
    for (std::size_t i = 0; i < components.size(); ++i) {
        Switch(*components[i]);
        if (isOn != wasOn) return; // a hook has switched the object again, and that call has done the rest
    }
    ForEachChild([](Object& child) { child.SwitchAll(); });
}

void Object::Switch(Component& component) {
    const bool shallBeOn = isOn && component.isEnabled && component.isAwake && !component.IsGone();
    if (component.isOn == shallBeOn) return;
    component.isOn = shallBeOn;
    if (shallBeOn && !component.hasStarted) game->starting.push_back(&component);
    game->Guard(component, [&] { shallBeOn ? component.Enable() : component.Disable(); });
}

// ---- destroying

void Object::VanishAll() {
    isDoomed = true;
    Vanish();
    for (const auto& component : components) component->Vanish();
    for (const auto& child : children) child->VanishAll();
}

void Object::RunGoneHooks() {
    if (hasRoutines) game->routines.StopAllOn(this);
    for (std::size_t i = 0; i < components.size(); ++i) components[i]->RunGoneHooks();
    ForEachChild([](Object& child) { child.RunGoneHooks(); });
}

void Object::Destroy() {
    if (isDoomed) return;
    if (!game) return DestroyNow();
    VanishAll();
    game->doomedObjects.push_back(this);
}

void Object::DestroyNow() {
    if (!parent) return;
    if (!game) { // part of a template, so none of its hooks ever ran
        Leave();
        return;
    }
    VanishAll();
    RunGoneHooks();
    if (parent) game->deadObjects.push_back(Leave()); // otherwise a hook has already removed it
}

}
