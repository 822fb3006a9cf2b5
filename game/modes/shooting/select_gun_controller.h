#pragma once
#include "engine/ui/controls.h"
#include "game/modes/shooting/gun_controller.h"

namespace turnsong {

// Shows one slingshot after the other. The one that is seen can be taken for an advert.
class SelectGunController : public Component {
public:
    // ---- set in the scene
    std::shared_ptr<GunsConfig> gunsConfig;
    Ref<Object> container; // where their bodies stand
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

    std::vector<Ref<Object>> listGuns; // their bodies, made when the panel is first shown
    std::size_t shown = 0;

    FIELDS(SelectGunController, Component, gunsConfig, container, btnSelectGun, guideText)
    OPERATIONS(Show, Hide, NextGun, PrevGun, SelectGun)
};

}
