#include "engine/physics/collider.h"
#include "engine/base/register.h"
#include <algorithm>
#include <limits>
#include <optional>

namespace engine {

REGISTER(Collider)

constexpr int BEFORE_ALL_OTHERS = -1000; // StepOrder() of all colliders

static std::vector<Collider*> all; // all enabled colliders

void Collider::Enable() { all.push_back(this); }

// When it is enabled again, it will report all colliders that it touches then.
void Collider::Disable() {
    std::erase(all, this);
    met.clear();
}

// ---- shape

static Vec3 Half(const Collider& collider) {
    const Vec3 half = collider.size / 2;
    return collider.isRound ? Vec3(half.x, half.x, half.z == 0 ? 0 : half.x) : half;
}

Box Collider::WorldBounds() const {
    const Matrix world = object->WorldMatrix();
    const Vec3 half = Half(*this), middle = world * center;
    const auto reach = [&](float Vec3::* axis) {
        return std::abs(world.x.*axis) * half.x + std::abs(world.y.*axis) * half.y + std::abs(world.z.*axis) * half.z;
    };
    const Vec2 size{reach(&Vec3::x), reach(&Vec3::y)};
    return {Vec2(middle) - size, Vec2(middle) + size};
}

bool Collider::Contains(Vec2 world) const { return DistanceTo({world, object->ToWorld(center).z}) <= 0; }

float Collider::DistanceTo(Vec3 world) const {
    const Matrix matrix = object->WorldMatrix();
    const Vec3 half = Half(*this), local = matrix.Inverse() * world - center;
    const auto nearest = [](float value, float most) { return std::clamp(value, -most, most); };
    Vec3 beyond = local - Vec3(nearest(local.x, half.x), nearest(local.y, half.y), nearest(local.z, half.z));
    if (isRound) {
        const float length = half.z == 0 ? std::hypot(local.x, local.y) : local.Length();
        beyond = local * (length > half.x ? 1 - half.x / length : 0);
    }
    if (half.z == 0) beyond.z = 0;
    return matrix.Direction(beyond).Length();
}

bool Collider::Overlaps(const Collider& other) const {
    if (!WorldBounds().Overlaps(other.WorldBounds())) return false;
    const auto reach = [](const Collider& collider) {
        const Matrix world = collider.object->WorldMatrix();
        const Vec3 half = Half(collider);
        return collider.isRound ? world.x.Length() * half.x : std::abs(world.z.z) * half.z;
    };
    if (isRound) return other.DistanceTo(object->ToWorld(center)) <= reach(*this);
    if (other.isRound) return DistanceTo(other.object->ToWorld(other.center)) <= reach(other);
    const bool isFlat = size.z == 0 || other.size.z == 0;
    const float apart = std::abs(object->ToWorld(center).z - other.object->ToWorld(other.center).z);
    return isFlat || apart <= reach(*this) + reach(other);
}

// ---- collisions

int Collider::StepOrder() const { return BEFORE_ALL_OTHERS; }

void Collider::Step() {
    if (!object->Get<ICollisionListener>()) return;
    const auto tell = [this](void (ICollisionListener::*what)(Collider&), Collider& other) {
        for (ICollisionListener* listener : object->GetAll<ICollisionListener>()) (listener->*what)(other);
    };
    const auto before = met;
    for (const Ref<Collider>& other : before) {
        if (other && other->IsOn() && Overlaps(*other)) continue;
        std::erase(met, other);
        if (other) tell(&ICollisionListener::OnCollisionEnd, *other);
    }
    const auto others = all;
    for (Collider* other : others) {
        if (!IsOn()) return;
        const bool isNew = other->object != object && !other->IsGone() && other->IsOn() &&
                           std::ranges::find(met, Ref<Collider>(other)) == met.end();
        if (!isNew || !Overlaps(*other)) continue;
        met.push_back(other);
        tell(&ICollisionListener::OnCollisionBegin, *other);
    }
}

// ---- queries

static bool IsOf(const Collider& collider, const std::vector<std::string>& layers) {
    if (collider.IsGone()) return false;
    return layers.empty() || std::ranges::find(layers, NameOfLayer(collider.object->layer)) != layers.end();
}

std::vector<Collider*> CollidersWithin(Vec3 center, float radius, const std::vector<std::string>& layers) {
    std::vector<Collider*> found;
    for (Collider* collider : all)
        if (IsOf(*collider, layers) && collider->DistanceTo(center) <= radius) found.push_back(collider);
    return found;
}

// The distance at which a ray enters a box or a ball around the origin, in lengths of `along`; empty if it misses.
static std::optional<float> Enter(Vec3 from, Vec3 along, Vec3 half, bool isRound) {
    if (isRound) {
        const auto dot = [](Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; };
        const float a = dot(along, along), b = dot(from, along), c = dot(from, from) - half.x * half.x;
        const float root = b * b - a * c;
        if (root < 0 || (b > 0 && c > 0)) return {};
        return c <= 0 ? 0 : (-b - std::sqrt(root)) / a;
    }
    float enter = 0, leave = std::numeric_limits<float>::infinity();
    for (float Vec3::* axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        if (along.*axis == 0) {
            if (std::abs(from.*axis) > half.*axis) return {};
            continue;
        }
        const float one = (-half.*axis - from.*axis) / along.*axis, two = (half.*axis - from.*axis) / along.*axis;
        enter = std::max(enter, std::min(one, two));
        leave = std::min(leave, std::max(one, two));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

RayHit CastRay(Vec3 from, Vec3 direction, float length, const std::vector<std::string>& layers) {
    RayHit hit;
    hit.distance = length;
    if (direction.Length() == 0) return hit;
    direction = direction / direction.Length();
    for (Collider* collider : all) {
        if (!IsOf(*collider, layers)) continue;
        const Matrix toLocal = collider->object->WorldMatrix().Inverse();
        const auto distance =
            Enter(toLocal * from - collider->center, toLocal.Direction(direction), Half(*collider), collider->isRound);
        if (distance && *distance <= hit.distance) hit = {collider, from + direction * *distance, *distance};
    }
    return hit;
}

}
