#pragma once
#include "engine/ui/controls.h"
#include "game/ui/widgets/popup.h"

namespace turnsong {

// Sometimes asks whether the player likes the game, and then for a review in the app store. Once the player has opened
// the store, it never asks again.
class RatePopup : public Popup {
public:
    // set in the template
    Ref<Label> status; // shows the question
    Ref<Button> btnYes, btnNo;

    // Shows the popup one time in three. Never shows it if the player has already rated the game, if there is no store
    // page, or while a panel covers the screen.
    void RandomShow();

    void ShowLikeQuestion();
    void ShowLike();
    void showUnlike();

    void RateNow();
    void RemindLater() { Close(); }
    void NotRate() { Close(); }

protected:
    void Start() override { ShowLikeQuestion(); }

private:
    using Action = void (RatePopup::*)();
    void Ask(const char* question, const char* yes, Action onYes, const char* no, Action onNo);
    void Close();

    FIELDS(RatePopup, Popup, status, btnYes, btnNo)
    OPERATIONS(RandomShow, ShowLikeQuestion, ShowLike, showUnlike, RateNow, RemindLater, NotRate)
};

}
