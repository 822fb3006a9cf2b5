#include "game/core/objects/twin_camera.h"
#include "engine/base/register.h"

namespace turnsong {

void TwinCamera::LateStep() { object->Need<Camera>().size = twin->size; }

REGISTER(TwinCamera)

}
