#include "game/modes/shooting/select_gun_controller.h"
#include "engine/base/register.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/flow/watch_ad.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

void SelectGunController::Show() {
    if (listGuns.empty()) LoadGuns();
    object->SetActive(true);
    ShowGun();
}

void SelectGunController::Hide() { object->SetActive(false); }

const std::string& SelectGunController::IdOf(std::size_t gun) const {
    return gunsConfig->listGuns[gun]->object->Need<GunController>().gunID;
}

void SelectGunController::LoadGuns() {
    const std::string& own = gunsConfig->Chosen().object->Need<GunController>().gunID;
    for (std::size_t i = 0; i < gunsConfig->listGuns.size(); ++i) {
        Object* body = Instantiate(*gunsConfig->listGuns[i]->object->Need<GunController>().gunTrans, container.Get());
        body->name = IdOf(i);
        body->position = {};
        body->scale = {1, 1, 1};
        Switch(body->Child("picture/arm"), false); // shows the slingshot without the player's arm
        listGuns.push_back(body);
        if (body->name == own) shown = i;
    }
}

void SelectGunController::Turn(int way) {
    if (listGuns.empty()) return;
    shown = (shown + listGuns.size() + std::size_t(way)) % listGuns.size();
    ShowGun();
}

void SelectGunController::ShowGun() {
    for (std::size_t i = 0; i < listGuns.size(); ++i) listGuns[i]->SetActive(i == shown);
    const bool isOwn = IdOf(shown) == gunsConfig->Chosen().object->Need<GunController>().gunID;
    btnSelectGun->SetActive(!isOwn);
    guideText->text = Translate(isOwn ? "You are selected this gun" : "Watch an ads to try this gun");
}

// Selects the slingshot that was shown when the button was pressed, even if another is shown after the advert.
void SelectGunController::SelectGun() {
    WatchAdFor({this, [this, id = IdOf(shown)] {
                    PlayerDataStore::SetCurrentGunId(id);
                    ShowGun();
                }});
}

REGISTER(SelectGunController)

}
