#pragma once
#include "engine/base/asset.h"
#include "engine/draw/drawable.h"
#include "engine/draw/tint.h"

namespace turnsong {
using namespace engine;

// A tint for a character, and how long it takes to appear.
class VeskColor : public Asset {
public:
    float r = 1, g = 1, b = 1, a = 1;
    float time = 0; // seconds

    Color Get() const { return {r, g, b, a}; }

    FIELDS(VeskColor, Asset, r, g, b, a, time)
};

// A colour of a theme that can be made darker or lighter. Values above 1 are kept, because a later factor may make them
// smaller again.
struct GameColor {
    float r, g, b, a;

    GameColor Multiply(float factor) const { return {r * factor, g * factor, b * factor, a}; }
};

// Colours in texts for conditions that are met or not: ConditionColors::Of(isMet).
struct ConditionColors {
    static constexpr const char* RED = "#FF0000";
    static constexpr const char* GREEN = "#00FF00";
    static const char* Of(bool isMet) { return isMet ? GREEN : RED; }
};

// Gives its targets one of several colours at random.
class ChangeMaterialColor : public Component {
public:
    std::vector<Ref<Drawable>> targets;       // all take the same colour
    std::shared_ptr<Material> targetMaterial; // takes it, too; may be null
    std::vector<Color> colors;

    void ChangeColor();

    FIELDS(ChangeMaterialColor, Component, targets, targetMaterial, colors)
    OPERATIONS(ChangeColor)
};

}
