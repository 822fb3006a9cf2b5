#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Lies on whatever shades the screen, so that what opens by itself can wait: one thing at a time.
class Shade : public Component {
public:
    static bool IsUp(); // any

protected:
    void Enable() override;

private:
    static inline std::vector<Ref<Shade>> known;

    FIELDS(Shade, Component)
};

}
