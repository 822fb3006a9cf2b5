#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// Marks a panel that covers the screen. Popups that open by themselves wait until none is active.
class Shade : public Component {
public:
    static bool IsUp(); // whether any such panel is active

protected:
    void Enable() override;

private:
    static inline std::vector<Ref<Shade>> known;

    FIELDS(Shade, Component)
};

}
