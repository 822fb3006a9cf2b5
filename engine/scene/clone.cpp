#include "engine/base/follower.h"
#include "engine/base/register.h"
#include "engine/scene/exchange.h"
#include "engine/scene/object.h"
#include <algorithm>

namespace engine {

namespace {

// Redirects links to the copies of their targets. Links to targets without a copy stay as they are.
class Aiming : public Follower {
public:
    using Follower::Visit;
    void Visit(AssetPtr&, const Type&, bool (*)(Asset&)) override {}
    void Visit(Link& link, bool (*fits)(Thing&)) override {
        if (!link) return;
        const auto copy = detail::slots[link.thingId.slot].copy;
        if (copy && (!fits || fits(*detail::slots[copy].thing))) link.thingId = {copy, detail::slots[copy].generation};
    }
    void Visit(Argument& argument) override {
        if (auto link = std::get_if<Link>(&argument)) Visit(*link, nullptr);
    }
    void Visit(const Type& type, void* record) override {
        for (const Field& field : type.fields)
            if (field.kind->hasLinks) field.kind->visit(*this, field.In(record));
    }
};

}

struct Copying {
    static std::unique_ptr<Object> Copy(const Object& from) {
        auto to = std::make_unique<Object>(from.name);
        detail::slots[from.thingId.slot].copy = to->thingId.slot;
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
            detail::slots[original->thingId.slot].copy = copy.thingId.slot;
            copy.object = to.get();
            copy.type = original->type;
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
    // Registers `next` as the copy of `old`, so that Aiming redirects links to it.
    static void Pair(const Object& old, const Object& next) {
        detail::slots[old.thingId.slot].copy = next.thingId.slot;
        for (const auto& component : old.components) {
            const auto isAlike = [&](const auto& other) {
                return !other->IsGone() && &KindOf(*other->type) == &KindOf(*component->type);
            };
            auto like = std::ranges::find_if(next.components, isAlike);
            // Without a component of the same kind, event calls can go to any other, because they search its whole
            // object for their operation.
            if (like == next.components.end()) like = next.components.begin();
            if (like != next.components.end()) detail::slots[component->thingId.slot].copy = (*like)->thingId.slot;
        }
        for (const auto& child : old.children)
            if (const Object* like = next.Child(child->name)) Pair(*child, *like);
    }
    static const Type& KindOf(const Type& type) {
        return type.base && type.base != &TypeOf<Component>() ? KindOf(*type.base) : type;
    }
    static Component& Exchange(Component& old, const Type& wanted) {
        Object& object = *old.object;
        auto next = std::unique_ptr<Component>(static_cast<Component*>(wanted.make()));
        next->object = &object;
        next->type = &wanted;
        next->born = old.born;
        CopyFields(old, *next);
        detail::slots[old.thingId.slot].copy = next->thingId.slot;
        Aiming aiming;
        Object* top = &object;
        while (top->parent) top = top->parent;
        AimLinks(*top, aiming);
        aiming.Visit(wanted, BeginOf(*next));
        detail::slots[old.thingId.slot].copy = 0;
        auto& place = *std::ranges::find(object.components, &old, [](const auto& one) { return one.get(); });
        place = std::move(next);
        return *place;
    }
    static void Forget(const Object& from) {
        detail::slots[from.thingId.slot].copy = 0;
        for (const auto& component : from.components) detail::slots[component->thingId.slot].copy = 0;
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

void TakeOverLinks(Object& tree, const Object& old, const Object& next) {
    Copying::Pair(old, next);
    Aiming aiming;
    Copying::AimLinks(tree, aiming);
    Copying::Forget(old);
}

Component& Exchange(Component& old, const Type& derived) { return Copying::Exchange(old, derived); }

void CopyFields(const Component& from, Component& to) {
    for (const Field& field : from.type->fields) {
        const Field* same = to.type->FindField(field.name);
        if (same && same->kind == field.kind) field.kind->copy(same->In(BeginOf(to)), field.In(BeginOf(from)));
    }
}

}
