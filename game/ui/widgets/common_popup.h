#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// The dialog that all scenes share, shown above them. It shows a message, or asks a question and runs the action of the
// selected answer. Callers have to translate the texts.
//
//     CommonPopup::ins->Show("", "Leave the song?", {{"Yes", {this, [this] { Leave(); }}}, {"No", {this, &Stay}}}, true);
class CommonPopup : public Component {
public:
    struct Answer {
        std::string label;
        Callback<> action; // the dialog stays until an action calls Hide
    };

    // Creates the dialog from its template on first use. False if the template is missing.
    struct Shared {
        CommonPopup* operator->() const;
        explicit operator bool() const { return bool((*this)->container); }
    };
    static constexpr Shared ins{};

    // ---- set in the template
    Ref<Canvas> canvas;
    Ref<Object> container; // the visible part
    Ref<Label> titleText, messageText;
    std::vector<Ref<Button>> buttons; // each has a label; those without an answer are hidden
    Ref<Button> buttonClose;          // covers the screen around the dialog
    Ref<Image> icon;
    std::shared_ptr<Picture> iconNoWifi, iconGame;

    void Show(const std::string& title, const std::string& message, std::vector<Answer>, bool closeWhenTouchOut);
    void ShowWithIcon(const std::string& title, const std::string& message, std::shared_ptr<Picture>,
                      std::vector<Answer>, bool closeWhenTouchOut);
    // Shows a message with a single answer, which hides the dialog.
    void Show(const std::string& title, const std::string& message, const std::string& answer, Callback<> then);
    // Asks a question with the answers yes and no. Both hide the dialog. A touch outside the dialog counts as no.
    void Ask(const std::string& title, const std::string& message, Callback<> onYes);
    // Like Ask, for questions where something is lost after a yes. So the button that stands out is no.
    void AskBeforeLoss(const std::string& message, Callback<> onYes, Callback<> onNo = {});
    void Hide();
    void HideIfShowing(const std::string& message); // hides the dialog if it still shows this message

    void OnClickButton(int index);
    void OnClickOutContainer();

    void SetSortingOrder(int order) { canvas->sortingOrder = order; }
    void ResetSortingOrder() { canvas->sortingOrder = savedSortingOrder; }

protected:
    void Wake() override;

private:
    float RoomForMessage() const;

    std::vector<Answer> answers;
    bool IsNew() const;

    double shownAt = 0; // unscaled seconds
    bool closeWhenTouchOut = false;
    Callback<> onTouchOut;
    int savedSortingOrder = 0;
    std::string titleFont;

    FIELDS(CommonPopup, Component, canvas, container, titleText, messageText, buttons, buttonClose, icon, iconNoWifi,
           iconGame)
    OPERATIONS(Hide)
};

}
