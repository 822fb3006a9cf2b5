#include "engine/base/random.h"
#include "engine/base/service.h"
#include "engine/draw/drawable.h"
#include "engine/motion/tween.h"
#include "engine/ui/rect_area.h"

namespace engine {

// ---- transforms

Tween Move(Object& object, Vec3 world, float seconds) {
    return Animate(&object, seconds, [&object, world, start = std::optional<Vec3>()](float t) mutable {
        if (!start) start = object.WorldPosition();
        object.SetWorldPosition(Lerp(*start, world, t));
    });
}

Tween MoveY(Object& object, float world, float seconds) {
    return Animate(&object, seconds, [&object, world, start = std::optional<float>()](float t) mutable {
        Vec3 place = object.WorldPosition();
        if (!start) start = place.y;
        place.y = Lerp(*start, world, t);
        object.SetWorldPosition(place);
    });
}

Tween MoveLocal(Object& object, Vec3 place, float seconds) {
    return ChangeTo(&object, object.position, place, seconds);
}
Tween MoveLocalX(Object& object, float x, float seconds) { return ChangeTo(&object, object.position.x, x, seconds); }
Tween MoveLocalY(Object& object, float y, float seconds) { return ChangeTo(&object, object.position.y, y, seconds); }

// Switches off a sanitizer check that needs the type information of RectArea, which is defined in another module.
__attribute__((no_sanitize("vptr"))) Tween MoveAnchored(RectArea& area, Vec2 place, float seconds) {
    return ChangeTo(&area, area.anchoredPosition, place, seconds);
}

Tween ScaleTo(Object& object, Vec3 scale, float seconds) { return ChangeTo(&object, object.scale, scale, seconds); }
Tween RotateTo(Object& object, Vec3 degrees, float seconds) {
    return ChangeTo(&object, object.rotation, degrees, seconds);
}

// ---- colours

Tween ColorTo(Drawable& drawable, Color color, float seconds) {
    return ChangeTo(&drawable, drawable.color, color, seconds);
}
Tween FadeTo(Drawable& drawable, float alpha, float seconds) {
    return ChangeTo(&drawable, drawable.color.a, alpha, seconds);
}

// ---- shakes

// Returns the turning points of a shake, from -1 to 1 on each axis. The first and the last are 0.
static std::vector<Vec3> MakeSwings(int count, float randomness) {
    Random& random = The<Random>();
    std::vector<Vec3> swings(std::size_t(count) + 1);
    const float share = randomness / 180;
    Vec3 side{random.Unit() < 0.5f ? 1.0f : -1.0f, random.Unit() < 0.5f ? 1.0f : -1.0f,
              random.Unit() < 0.5f ? 1.0f : -1.0f};
    for (std::size_t i = 1; i + 1 < swings.size(); ++i, side = -side)
        swings[i] = side * Vec3(1 - share * random.Unit(), 1 - share * random.Unit(), 1 - share * random.Unit());
    return swings;
}

static Tween ShakeValue(Object& object, Vec3 Object::* value, float seconds, Vec3 strength, int vibrato,
                        float randomness, bool fadesOut) {
    const int count = std::max(int(float(vibrato) * seconds), 2);
    const auto shake = [=, &object, start = Vec3(), swings = std::vector<Vec3>()](float t) mutable {
        if (swings.empty()) {
            start = object.*value;
            swings = MakeSwings(count, randomness);
        }
        const float at = t * float(count);
        const int last = std::min(int(at), count - 1);
        const Vec3 swing = Lerp(swings[last], swings[last + 1], at - float(last));
        object.*value = start + swing * strength * (fadesOut ? 1 - t : 1);
    };
    return Animate(&object, seconds, shake).SetEase(Ease::Linear);
}

Tween ShakePosition(Object& object, float seconds, Vec3 strength, int vibrato, float randomness, bool fadesOut) {
    return ShakeValue(object, &Object::position, seconds, strength, vibrato, randomness, fadesOut);
}
Tween ShakeRotation(Object& object, float seconds, Vec3 strength, int vibrato, float randomness, bool fadesOut) {
    return ShakeValue(object, &Object::rotation, seconds, strength, vibrato, randomness, fadesOut);
}
Tween ShakeScale(Object& object, float seconds, Vec3 strength, int vibrato, float randomness, bool fadesOut) {
    return ShakeValue(object, &Object::scale, seconds, strength, vibrato, randomness, fadesOut);
}

}
