#include "game/ui/widgets/colors.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/service.h"

namespace turnsong {

void ChangeMaterialColor::ChangeColor() {
    if (colors.empty()) return;
    const Color color = colors[std::size_t(The<Random>().Range(0, int(colors.size())))];
    for (const auto& target : targets)
        if (target) target->color = color;
    if (targetMaterial) targetMaterial->color = color;
}

REGISTER(VeskColor)
REGISTER(ChangeMaterialColor)

}
