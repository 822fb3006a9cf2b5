#include "game/ui/widgets/motion_loops.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"

namespace turnsong {

void MovingLoop::Enable() {
    if (speed == 0) return;
    phase = The<Random>().Unit() / speed;
    if (The<Random>().Unit() <= 0.5f) speed = -speed;
}

void MovingLoop::Step() {
    if (speed != 0) MoveTo(range * std::cos((float(object->game->clock.game) + phase) * speed));
}

void MovingLoop::MoveTo(float x) {
    const Vec3 place = object->WorldPosition();
    object->SetWorldPosition({x, place.y, place.z});
}

void MovingLopUI::MoveTo(float x) { object->Need<RectArea>().anchoredPosition.x = x; }

void RotationLoop::Start() {
    if (timePerLoop <= 0) return;
    RotateTo(*object, object->rotation + Vec3(0, 0, 360), timePerLoop).SetEase(Ease::Linear).SetLoops(10000);
}

REGISTER(MovingLoop)
REGISTER(MovingLopUI)
REGISTER(RotationLoop)

}
