#pragma once
#include "engine/scene/component.h"
#include <string>

namespace turnsong {
using namespace engine;

// A panel that tells of other games. There is nothing to tell yet.
class BannerAds : public Component {
public:
    std::string id; // of its place on the screens

    FIELDS(BannerAds, Component, id)
};

}
