#pragma once
#include "engine/draw/picture.h"

namespace turnsong {
using namespace engine;

// A dish that the player can win in the food mode.
class Food : public Asset {
public:
    std::shared_ptr<Picture> foodImage;
    Color color; // an opponent serves the dish whose colour is closest to that of their health bar

    FIELDS(Food, Asset, foodImage, color)
};

}
