#include "game/gameplay/run/on_tap_sprite.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "game/core/debug_log.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

bool OnTapSprite::IsUnder(Vec2 screen) const {
    const Camera& camera = Camera::Of(object->layer);
    const auto colliders = object->GetAll<Collider>();
    return std::ranges::any_of(colliders,
                               [&](const Collider* collider) { return collider->Contains(camera.ToWorld(screen)); });
}

bool OnTapSprite::MayReact() const {
    const GameController* game = GameController::THIS.Get();
    if (!game) return true;
    return !(ignoreWhenPauseGame && game->gameState == GameState::PAUSE) &&
           !(ignoreWhenGameOver && game->gameState == GameState::GAME_OVER);
}

void OnTapSprite::Step() {
    for (const Touch& touch : The<Input>().touches) {
        const bool isPress = touch.phase == TouchPhase::Began && !touch.IsTaken();
        if (!isTapping && isPress && IsUnder(touch.place)) {
            isTapping = true;
            finger = touch.finger;
            if (!MayReact()) continue;
            DebugLog::Log("OnMouseDown :: {}", object->name);
            onTap.Invoke();
            if (GameController::THIS && isPreventTouchNoteBehide) {
                GameController::THIS->PushObjectPreventTouchDown(object->Get<Collider>());
            }
            if (SettingController::isVibration()) The<Device>().Vibrate();
        } else if (isTapping && touch.finger == finger && (touch.IsOver() || !IsUnder(touch.place))) {
            isTapping = false;
            if (!MayReact()) continue;
            DebugLog::Log("OnMouseUp :: {}", object->name);
            onTapUp.Invoke();
        }
    }
}

REGISTER(OnTapSprite)

}
