#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Shows one of several objects at random, and hides the others.
class RandomEnable : public Component {
public:
    // set in the template
    std::vector<Ref<Object>> objects;
    std::vector<float> timeDelays; // for each object: seconds before RandomEnableObjectDelay shows it, if it is chosen

    void RandomEnableObject();
    void RandomEnableObjectDelay();

private:
    FIELDS(RandomEnable, Component, objects, timeDelays)
    OPERATIONS(RandomEnableObject, RandomEnableObjectDelay)
};

// Shows one of several objects at random when its scene begins. The others stay as they are in the scene.
class RadomParticles : public Component {
public:
    std::vector<Ref<Object>> gos;

protected:
    void Wake() override;

    FIELDS(RadomParticles, Component, gos)
};

}
