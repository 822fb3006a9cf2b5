#pragma once
#include "engine/base/asset.h"
#include "engine/draw/scope.h"

namespace engine {

// A colour that many things share, and that can change for all of them at once.
class Material : public Asset {
public:
    Color color;

    FIELDS(Material, Asset, color)
};

// Tints its object and all descendants.
class Tint : public Component, public ScopeChanger {
public:
    std::shared_ptr<Material> material;

    void Change(Scope& scope, Matrix&) override {
        if (material) scope.tint = scope.tint * material->color;
    }

    FIELDS(Tint, Component, material)
};

}
