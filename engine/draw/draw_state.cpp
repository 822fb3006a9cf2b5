#include "engine/draw/draw_state.h"
#include <unordered_map>

namespace engine {

namespace {

// True if a component changes the draw state. This is called for every component in every frame, so the answer is
// cached for each type.
bool ChangesDrawState(const Component& component) {
    static std::unordered_map<const Type*, bool> known;
    static const Type* lastType = nullptr;
    static bool lastAnswer = false;
    if (component.type != lastType) {
        const auto [found, isNew] = known.try_emplace(component.type);
        if (isNew) found->second = dynamic_cast<const DrawStateChanger*>(&component) != nullptr;
        lastType = component.type;
        lastAnswer = found->second;
    }
    return lastAnswer;
}

struct Walk {
    const DrawStateVisitor& visit;
    std::deque<ClipArea> clips;

    void Go(Object& object, const Matrix& parent, const DrawState& state) {
        if (object.IsGone() || !object.IsActive()) return;
        std::vector<DrawStateChanger*> changers;
        for (const auto& component : object.components)
            if (component->IsOn() && ChangesDrawState(*component))
                changers.push_back(dynamic_cast<DrawStateChanger*>(component.get()));
        for (DrawStateChanger* changer : changers) changer->Arrange();

        Matrix world = parent * Matrix::Of(object.position, object.rotation, object.scale);
        if (changers.empty()) return GoOn(object, world, state);
        DrawState changed = state;
        for (DrawStateChanger* changer : changers) {
            changer->Change(changed, world);
            if (Box box; changer->Clips(box))
                changed.clip = &clips.emplace_back(ClipArea{changed.clip, world.Corners(box)});
        }
        GoOn(object, world, changed);
    }

    void GoOn(Object& object, const Matrix& world, const DrawState& state) {
        visit(object, world, state);
        for (std::size_t i = 0; i < object.children.size(); ++i) Go(*object.children[i], world, state);
    }
};

}

bool ClipArea::Contains(Vec2 p) const {
    int left = 0, right = 0;
    for (int i = 0; i < 4; ++i) {
        const Vec2 from = corners[i], side = Vec2(corners[(i + 1) % 4]) - from, to = p - from;
        const float turn = side.x * to.y - side.y * to.x;
        left += turn > 0;
        right += turn < 0;
    }
    return (!left || !right) && (!outer || outer->Contains(p));
}

std::deque<ClipArea> WalkDrawStates(Object& top, const DrawStateVisitor& visit) {
    Walk walk{visit, {}};
    walk.Go(top, top.parent ? top.parent->WorldMatrix() : Matrix(), {});
    return std::move(walk.clips);
}

}
