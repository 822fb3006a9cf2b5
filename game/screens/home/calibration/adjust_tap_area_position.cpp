#include "game/screens/home/calibration/adjust_tap_area_position.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "game/ads/ads_manager.h"
#include "game/core/setting_controller.h"

namespace turnsong {

constexpr float usualSize = 5.6f;      // default size of the lanes' camera: units from its centre to its upper edge
constexpr float lowestWithoutAd = 120; // pixels; the line can't be dragged lower while no banner is shown
constexpr float shareOfHeight = 0.5f;  // the line can't be dragged higher than this share of the screen

// ---- heights

// The stored height is 0 at the centre of the screen, and -usualSize at its lower edge. That is also true on a tall
// screen, where the camera shows more units: there the game moves the line away from the centre in proportion.
float AdjustTapAreaPositionController::ToScreen(float height) { return (height / usualSize + 1) * ScreenSize().y / 2; }

float AdjustTapAreaPositionController::ToHeight(float screenY) {
    const float height = (screenY / ScreenSize().y * 2 - 1) * usualSize;
    return std::trunc(height * 100) / 100;
}

// ---- the panel

void AdjustTapAreaPositionController::Show() {
    isDragged = false;
    MoveTo(ToScreen(SettingController::TapAreaPosition()));
}

void AdjustTapAreaPositionController::MoveTo(float y) {
    screenY = y;
    const float x = ScreenSize().x / 2;
    tapArea->object->SetWorldPosition(Camera::Of(object->layer).ToWorld({x, y}));
}

void AdjustTapAreaPositionController::Step() {
    const auto& touches = The<Input>().touches;
    if (touches.empty() || touches.front().IsOver()) return Keep();
    if (touches.front().IsOfLaneKey()) return;
    const float y = touches.front().place.y;
    const float least = AdsManager::IsBannerDisplayed() ? AdsManager::GetBannerHeight() : lowestWithoutAd;
    if (y < least || y > ScreenSize().y * shareOfHeight) return;
    isDragged = true;
    MoveTo(y);
}

// Saves the new height. Called as soon as the finger is lifted, because the game may be closed while the panel is open.
void AdjustTapAreaPositionController::Keep() {
    if (std::exchange(isDragged, false) && settingController)
        settingController->OnUpdateCustomTapAreaPosition(ToHeight(screenY));
}

void AdjustTapAreaPositionController::OnClickApply() {
    Keep();
    object->SetActive(false);
}

REGISTER(AdjustTapAreaPositionController)

}
