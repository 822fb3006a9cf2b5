#pragma once
#include "engine/scene/template.h"

namespace turnsong {
using namespace engine;

// Hangs in a long hop, for whoever steers the flame there.
class Star : public Component {
public:
    std::shared_ptr<Template> collectedEffect; // set in the template: sparks where it hung

    float time = 0; // seconds of the song, when the flame passes

    bool IsReachedFrom(Vec3 flame) const;
    void Collect(); // and goes

private:
    FIELDS(Star, Component, collectedEffect)
};

}
