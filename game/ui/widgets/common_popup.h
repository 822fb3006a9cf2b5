#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// The game's one dialog: tells the player something, or asks and runs what belongs to the chosen answer. It lies over
// all scenes. Texts are shown as they are: translate them first.
//
//     CommonPopup::ins->Show("", "Leave the song?", {{"Yes", {this, [this] { Leave(); }}}, {"No", {this, &Stay}}}, true);
class CommonPopup : public Component {
public:
    struct Answer {
        std::string label;
        Callback<> action; // the dialog stays until an action calls Hide
    };

    // Made from its template when it is first asked for. Tests false when there is nothing to show.
    struct Shared {
        CommonPopup* operator->() const;
        explicit operator bool() const { return bool((*this)->container); }
    };
    static constexpr Shared ins{};

    // ---- set in the template
    Ref<Canvas> canvas;
    Ref<Object> container; // all that is seen
    Ref<Label> titleText, messageText;
    std::vector<Ref<Button>> buttons; // one for each answer, with a label
    Ref<Button> buttonClose;          // all around the dialog
    Ref<Image> icon;
    std::shared_ptr<Picture> iconNoWifi, iconGame;

    void Show(const std::string& title, const std::string& message, std::vector<Answer>, bool closeWhenTouchOut);
    void ShowWithIcon(const std::string& title, const std::string& message, std::shared_ptr<Picture>,
                      std::vector<Answer>, bool closeWhenTouchOut);
    // With one answer, which hides the dialog.
    void Show(const std::string& title, const std::string& message, const std::string& answer, Callback<> then);
    // A question with the answers yes and no, which both hide the dialog. A touch beside it is a no.
    void Ask(const std::string& title, const std::string& message, Callback<> onYes);
    // A question where yes means that something is lost: the button that stands out is the no.
    void AskBeforeLoss(const std::string& message, Callback<> onYes, Callback<> onNo = {});
    void Hide();
    void TakeBack(const std::string& message); // hides it, unless it says something else by now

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
