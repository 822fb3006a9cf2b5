#pragma once
#include "engine/draw/picture.h"

namespace turnsong {
using namespace engine;

// What is won at the dinner table.
class Food : public Asset {
public:
    std::shared_ptr<Picture> foodImage;
    Color color; // singers get the food that is most like their own

    FIELDS(Food, Asset, foodImage, color)
};

}
