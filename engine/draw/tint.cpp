#include "engine/draw/tint.h"
#include "engine/base/register.h"

namespace engine {

REGISTER(Material)
REGISTER(Tint)

}
