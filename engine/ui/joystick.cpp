#include "engine/ui/joystick.h"
#include "engine/base/register.h"

namespace engine {

void Joystick::OnDrag(const Touch& touch) {
    const Vec2 way = ToLocal(touch.place) / reach;
    Push(way / std::max(1.0f, way.Length()));
}

void Joystick::Push(Vec2 to) {
    deflection = to;
    if (knob) knob->anchoredPosition = to * reach;
}

REGISTER(Joystick)

}
