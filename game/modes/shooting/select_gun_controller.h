#pragma once
#include "engine/ui/controls.h"
#include "game/modes/shooting/gun_controller.h"

namespace turnsong {

// The panel in which the player browses the slingshots. Watching an advert selects the one that is shown.
class SelectGunController : public Component {
public:
    // ---- set in the template
    CheckedPtr<GunsConfig> gunsConfig;
    Ref<Object> container; // parent of the slingshots' bodies
    Ref<Object> btnSelectGun;
    Ref<Label> guideText;

    void Show();
    void Hide();
    void NextGun() { Turn(1); }
    void PrevGun() { Turn(-1); }
    void SelectGun();

private:
    void LoadGuns();
    void Turn(int way);
    void ShowGun();
    const std::string& IdOf(std::size_t gun) const;

    std::vector<Ref<Object>> listGuns; // the slingshots' bodies, created when the panel is first shown
    std::size_t shown = 0;

    FIELDS(SelectGunController, Component, gunsConfig, container, btnSelectGun, guideText)
    OPERATIONS(Show, Hide, NextGun, PrevGun, SelectGun)
};

}
