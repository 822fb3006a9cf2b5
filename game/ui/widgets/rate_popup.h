#pragma once
#include "engine/ui/controls.h"
#include "game/ui/widgets/popup.h"

namespace turnsong {

// Asks now and then whether the player likes the game, and then to say so on its page in the app store. Once he has gone
// there it never asks again.
class RatePopup : public Popup {
public:
    // set in the scene
    Ref<Label> status; // the question
    Ref<Button> btnYes, btnNo;

    void RandomShow(); // one time in three

    void ShowLikeQuestion();
    void ShowLike();
    void showUnlike();

    void RateNow();
    void RemindLater() { hidePopup(); }
    void NotRate() { hidePopup(); }

protected:
    void Start() override { ShowLikeQuestion(); }

private:
    using Action = void (RatePopup::*)();
    void Ask(const char* question, const char* yes, Action onYes, const char* no, Action onNo);

    FIELDS(RatePopup, Popup, status, btnYes, btnNo)
    OPERATIONS(RandomShow, ShowLikeQuestion, ShowLike, showUnlike, RateNow, RemindLater, NotRate)
};

}
