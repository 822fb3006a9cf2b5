#pragma once
#include "game/screens/gacha/gacha_popup.h"

namespace turnsong {

// Opens the gacha wheel that is available now. On the hub a new wheel opens by itself once: on the first visit when the
// player can pay for a spin and no other panel has opened.
class GachaController : public Component {
public:
    // set in the scene
    std::shared_ptr<GachaMasterCollection> listGachasCollection;
    Ref<Object> gachaButton;
    Ref<Object> mark;      // shown if the player can pay for a spin
    Ref<Label> txtTickets; // the number of the player's tickets; may be missing
    Ref<Image> imgTicket;  // their picture; may be missing

    void OnClickGachaButton();

protected:
    void Start() override;
    void Step() override;

private:
    Routine ShowNewGacha();
    void OpenGachaPopup(const GachaPtr&);
    static std::shared_ptr<Template> PopupOf(const GachaMaster&);

    // False if the wheel's popup has too few cells for the prizes. That is logged, and disables the wheel.
    static bool HasRoom(const GachaMaster&);

    std::vector<GachaPtr> listActiveGachas;
    std::vector<Ref<GachaPopup>> listGachaPopups; // one for each wheel that was opened

    FIELDS(GachaController, Component, listGachasCollection, gachaButton, mark, txtTickets, imgTicket)
    OPERATIONS(OnClickGachaButton)
};

}
