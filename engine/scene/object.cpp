#include "engine/scene/object.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

std::uint64_t lastBorn = 0;

std::vector<std::string>& LayerNames() {
    static std::vector<std::string> names{"Default"};
    return names;
}

// The rotation about z, x and y that turns the axes as a matrix without scale does.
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
    if (keepsWorldPlace) {
        Matrix local = newParent->WorldMatrix().Inverse() * world;
        const Vec3 size{local.x.Length(), local.y.Length(), local.z.Length()};
        position = local.origin;
        // A mirrored axis stays mirrored; an axis scaled to nothing tells no direction and keeps the rest as it is.
        const bool isMirrored = (local.x.x * local.y.y - local.x.y * local.y.x) * (local.z.z < 0 ? -1.0f : 1.0f) < 0;
        scale = {isMirrored ? -size.x : size.x, size.y, size.z};
        for (Vec3 Matrix::* axis : {&Matrix::x, &Matrix::y, &Matrix::z}) {
            const float length = (local.*axis).Length();
            if (length > 0) local.*axis = local.*axis / length;
        }
        if (isMirrored) local.x = -local.x;
        if (size.z == 0) local.z = {0, 0, 1};
        if (size.x > 0 && size.y > 0) rotation = RotationOf(local);
    }
    newParent->Add(std::move(self));
}

// ---- the tree

Object* Object::Add(std::unique_ptr<Object> child) {
    Object* added = child.get();
    added->parent = this;
    children.push_back(std::move(child));
    if (added->game != game) added->JoinGame(game);
    if (isDoomed) added->Destroy(); // what is put into a grave stays there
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
    added->born = ++lastBorn;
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
    if (!isTreeWaking) SwitchAll(); // else all of it is enabled together
}

// Who was there when this began. Hooks may add, move and destroy children, whose memory stays to the frame's end.
template<class F> void Object::ForEachChild(F run) {
    std::vector<Object*> now;
    now.reserve(children.size());
    for (const auto& child : children) now.push_back(child.get());
    for (Object* child : now)
        if (child->parent == this) run(*child);
}

// Components may be added while others wake, so they are walked by index.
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
        if (isOn != wasOn) return; // switched again meanwhile: that call has done the rest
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

// ---- the end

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
    if (!game) { // part of a template: nothing of it ever ran
        Leave();
        return;
    }
    VanishAll();
    RunGoneHooks();
    if (parent) game->deadObjects.push_back(Leave()); // else a hook did this, too
}

// ---- copies

namespace {

// Leads links into the copied tree to the copies.
class Aiming : public Visitor {
public:
    void Visit(bool&) override {}
    void Visit(int&) override {}
    void Visit(std::int64_t&) override {}
    void Visit(float&) override {}
    void Visit(double&) override {}
    void Visit(std::string&) override {}
    void Visit(int&, std::span<const std::string_view>) override {}
    void Visit(Color&) override {}
    void Visit(std::span<float>) override {}
    void Visit(AssetPtr&, const Type&, bool (*)(Asset&)) override {}
    void Visit(Link& link, bool (*)(Thing&)) override {
        if (!link) return;
        const auto copy = detail::slots[link.place.slot].copy;
        if (copy) link.place = {copy, detail::slots[copy].turn};
    }
    void Visit(Argument& argument) override {
        if (auto link = std::get_if<Link>(&argument)) Visit(*link, nullptr);
    }
    void Visit(const Type& type, void* record) override {
        for (const Field& field : type.fields)
            if (field.kind->hasLinks) field.kind->visit(*this, field.In(record));
    }
    std::size_t Begin(std::size_t size) override { return size; }
    void Item(std::size_t) override {}
    void End() override {}
};

}

struct Copying {
    static std::unique_ptr<Object> Copy(const Object& from) {
        auto to = std::make_unique<Object>(from.name);
        detail::slots[from.place.slot].copy = to->place.slot;
        to->tag = from.tag;
        to->layer = from.layer;
        to->position = from.position;
        to->rotation = from.rotation;
        to->scale = from.scale;
        to->isActive = from.isActive;
        to->components.reserve(from.components.size());
        for (const auto& original : from.components) {
            if (original->IsGone()) continue;
            to->components.emplace_back(static_cast<Component*>(original->type->make()));
            Component& copy = *to->components.back();
            detail::slots[original->place.slot].copy = copy.place.slot;
            copy.object = to.get();
            copy.type = original->type;
            copy.born = ++lastBorn;
            for (const Field& field : original->type->fields)
                field.kind->copy(field.In(BeginOf(copy)), field.In(BeginOf(*original)));
        }
        to->children.reserve(from.children.size());
        for (const auto& child : from.children) {
            if (child->IsGone()) continue;
            to->children.push_back(Copy(*child));
            to->children.back()->parent = to.get();
        }
        return to;
    }
    static void AimLinks(Object& to, Aiming& aiming) {
        for (const auto& component : to.components) aiming.Visit(*component->type, BeginOf(*component));
        for (const auto& child : to.children) AimLinks(*child, aiming);
    }
    static void Forget(const Object& from) {
        detail::slots[from.place.slot].copy = 0;
        for (const auto& component : from.components) detail::slots[component->place.slot].copy = 0;
        for (const auto& child : from.children) Forget(*child);
    }
};

std::unique_ptr<Object> Clone(const Object& from) {
    auto to = Copying::Copy(from);
    Aiming aiming;
    Copying::AimLinks(*to, aiming);
    Copying::Forget(from);
    return to;
}

Object* Instantiate(const Object& original, Object* parent) {
    if (!parent) throw Missing(original.name + " was to be put below an object that isn't there");
    auto clone = Clone(original);
    clone->name += "(Clone)";
    return parent->Add(std::move(clone));
}

void CopyFields(const Component& from, Component& to) {
    for (const Field& field : from.type->fields) {
        const Field* same = to.type->FindField(field.name);
        if (same && same->kind == field.kind) field.kind->copy(same->In(BeginOf(to)), field.In(BeginOf(from)));
    }
}

}
