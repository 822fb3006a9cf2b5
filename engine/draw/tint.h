#pragma once
#include "engine/base/asset.h"
#include "engine/draw/draw_state.h"

namespace engine {

// A colour that many things share, and that can change for all of them at once.
class Material : public Asset {
public:
    Color color;

    FIELDS(Material, Asset, color)
};

// Tints its object and all descendants.
class Tint : public Component, public DrawStateChanger {
public:
    std::shared_ptr<Material> material;

    void Change(DrawState& state, Matrix&) override {
        if (material) state.tint = state.tint * material->color;
    }

    FIELDS(Tint, Component, material)
};

}
