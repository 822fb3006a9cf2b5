#pragma once
#include "game/screens/gacha/gacha_popup.h"

namespace turnsong {

// Offers the wheel that runs now. On the hub a new one opens by itself, once: on the first visit on which the player can pay
// for it and nothing else has opened.
class GachaController : public Component {
public:
    // set in the scene
    std::shared_ptr<GachaMasterCollection> listGachasCollection;
    Ref<Object> gachaButton;
    Ref<Object> mark;      // the player can pay for a turn
    Ref<Label> txtTickets; // how many he has; may be missing

    void OnClickGachaButton();

protected:
    void Start() override;
    void Step() override;

private:
    Routine ShowNewGacha();
    void OpenGachaPopup(const GachaPtr&);
    static std::shared_ptr<Template> PopupOf(const GachaMaster&);
    static bool HasRoom(const GachaMaster&); // for all its prizes; else it is off, and the log says so

    std::vector<GachaPtr> listActiveGachas;
    std::vector<Ref<GachaPopup>> listGachaPopups; // one for each wheel that was opened

    FIELDS(GachaController, Component, listGachasCollection, gachaButton, mark, txtTickets)
    OPERATIONS(OnClickGachaButton)
};

}
