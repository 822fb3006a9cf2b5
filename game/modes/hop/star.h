#pragma once
#include "engine/scene/template.h"

namespace turnsong {
using namespace engine;

// A star above the road, in a long hop. The player catches it by steering the flame there.
class Star : public Component {
public:
    std::shared_ptr<Template> collectedEffect; // set in the template: sparks that replace the caught star

    float time = 0; // song time in seconds at which the flame passes

    bool IsReachedFrom(Vec3 flame) const;
    void Collect(); // shows the effect and destroys the star

private:
    FIELDS(Star, Component, collectedEffect)
};

}
