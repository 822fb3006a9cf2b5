#include "game/flow/songs/select_tap_area_control_mode.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/stored.h"

namespace turnsong {

constexpr Color chosen{65 / 255.0f, 195 / 255.0f, 177 / 255.0f, 1};
constexpr Stored<int> lastWay{"tap_area_control_mode", 1};

void SelectTapAreaControlMode::Start() {
    TheLevel().tapAreaControlMode = std::clamp(lastWay(), 1, 3);
    UpdateControlModeView(TheLevel().tapAreaControlMode);
}

void SelectTapAreaControlMode::Show(Component* row) {
    songUI = row;
    container->SetActive(true);
}

void SelectTapAreaControlMode::Hide() { container->SetActive(false); }

void SelectTapAreaControlMode::Select(int mode) {
    if (std::exchange(TheLevel().tapAreaControlMode, mode) == mode) return;
    lastWay.Set(mode);
    UpdateControlModeView(mode);
}

void SelectTapAreaControlMode::UpdateControlModeView(int mode) {
    const std::pair<Ref<Object>&, Ref<Image>&> ways[] = {{tapAreaControl1, imageButtonControl1},
                                                         {tapAreaControl2, imageButtonControl2},
                                                         {tapAreaControl3, imageButtonControl3}};
    for (int i = 0; i < 3; ++i) {
        const auto& [look, button] = ways[i];
        look->SetActive(i + 1 == mode);
        button->color = i + 1 == mode ? chosen : Color();
    }
}

void SelectTapAreaControlMode::OnPlaySong() {
    auto* row = dynamic_cast<SongWithControls*>(songUI.Get());
    if (!row || !container->IsActive()) return;
    Hide();
    row->StartPlaySong();
}

void TapAreaGroupButton::Wake() {
    TheOne::Wake();
    SetGroupLeftActive(false);
    SetGroupRightActive(false);
}

REGISTER(SelectTapAreaControlMode)
REGISTER(TapAreaGroupButton)

}
