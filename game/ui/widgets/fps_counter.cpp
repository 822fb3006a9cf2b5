#include "game/ui/widgets/fps_counter.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "game/catalogue/level_controller.h"
#include "game/core/setting_controller.h"

namespace turnsong {

void FpsCounter::Start() { ShowFPS(SettingController::IsShowFPSStatus()); }

void FpsCounter::Step() {
    const Clock& clock = object->game->clock;
    if (!_fpsText->object->IsActive() || clock.unscaled <= nextRefreshTime || clock.unscaledDelta <= 0) return;
    nextRefreshTime = clock.unscaled + _hudRefreshRate;
    // In landscape, there is only room for short lines.
    const char* form = TheLevel().IsPCMode() ? "v{}\nFPS: {}" : "v{} FPS: {}";
    _fpsText->text = Format(form, GameConfig::GAME_VERSION_STR, int(1 / clock.unscaledDelta));
}

REGISTER(FpsCounter)

}
