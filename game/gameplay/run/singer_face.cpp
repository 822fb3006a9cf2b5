#include "game/gameplay/run/singer_face.h"
#include "engine/base/register.h"
#include "engine/ui/controls.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

void SingerFace::Enable() {
    MapData* stage = GameController::THIS ? TheRun().mapData.Get() : nullptr;
    const Character* singer = stage ? stage->At(place).main.Get() : nullptr;
    if (!singer || !singer->icon) return;
    object->Need<Image>().picture = singer->icon;
    auto* speaking = object->Get<ImageAnimate>();
    if (!speaking) return;
    speaking->spriteList = {singer->iconFull, singer->icon};
    speaking->dataList = {{"sad", {singer->icon, singer->iconDie}}};
}

REGISTER(SingerFace)

}
