#pragma once
#include "engine/base/asset.h"
#include "engine/draw/drawable.h"

namespace turnsong {
using namespace engine;

// A tint, and how long it takes to come over a character.
class VeskColor : public Asset {
public:
    float r = 1, g = 1, b = 1, a = 1;
    float time = 0; // seconds

    Color Get() const { return {r, g, b, a}; }

    FIELDS(VeskColor, Asset, r, g, b, a, time)
};

// Red, green and blue of a theme can be made darker or lighter; what is above 1 is kept for the next step.
struct GameColor {
    float r, g, b, a;

    GameColor Multiply(float factor) const { return {r * factor, g * factor, b * factor, a}; }
};

// In texts, for a condition that isn't met or is: ConditionColors::Of(isMet).
struct ConditionColors {
    static constexpr const char* RED = "#FF0000";
    static constexpr const char* GREEN = "#00FF00";
    static const char* Of(bool isMet) { return isMet ? GREEN : RED; }
};

// Paints things in one of several colours, drawn anew each time.
class ChangeMaterialColor : public Component {
public:
    std::vector<Ref<Drawable>> targets; // all take the same colour
    std::vector<Color> colors;

    void ChangeColor();

    FIELDS(ChangeMaterialColor, Component, targets, colors)
    OPERATIONS(ChangeColor)
};

}
