#include "game/modes/hop/star.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"

namespace turnsong {

constexpr float reach = 1.5f;   // how far beside a star the flame still catches it, in units
constexpr float effectTime = 3; // seconds

bool Star::IsReachedFrom(Vec3 flame) const { return std::abs(object->WorldPosition().x - flame.x) <= reach; }

void Star::Collect() {
    if (collectedEffect) {
        Object* sparks = Instantiate(*collectedEffect->object, object->parent);
        sparks->SetWorldPosition(object->WorldPosition());
        Delayed(sparks, effectTime, [sparks] { sparks->Destroy(); });
    }
    object->Destroy();
}

REGISTER(Star)

}
