#include "game/tools/atlas/animator_importer.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(AnimatorImporter)

}
