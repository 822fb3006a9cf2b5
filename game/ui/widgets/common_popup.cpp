#include "game/ui/widgets/common_popup.h"
#include "engine/base/register.h"
#include "engine/ui/layout.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

constexpr float highestText = 480;       // canvas units; a text that would be higher is drawn smaller
constexpr double ignoreTouchesFor = 0.3; // seconds; earlier touches were meant for what the dialog now covers
constexpr float edge = 64;               // canvas units that stay free above and below the dialog

CommonPopup* CommonPopup::Shared::operator->() const {
    static Ref<CommonPopup> instance;
    return &KeptFromTemplate(instance, "templates/CommonPopup");
}

// Adapts the height of a label to its text. An empty text takes no room.
static void Write(Label& label, const std::string& text, float highest) {
    label.text = text;
    label.object->SetActive(!text.empty());
    RectArea& area = label.object->Need<RectArea>();
    area.SetSize({area.Size().x, std::min(label.PreferredSize().y, highest)});
}

void CommonPopup::Wake() {
    if (canvas) savedSortingOrder = canvas->sortingOrder;
    if (titleText) titleFont = titleText->style.font;
    for (std::size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->onClick.Add(this, [this, i] { OnClickButton(int(i)); });
    if (buttonClose) buttonClose->onClick.Add(this, [this] { OnClickOutContainer(); });
}

void CommonPopup::Show(const std::string& title, const std::string& message, std::vector<Answer> newAnswers,
                       bool closes) {
    ShowWithIcon(title, message, nullptr, std::move(newAnswers), closes);
}

void CommonPopup::ShowWithIcon(const std::string& title, const std::string& message, std::shared_ptr<Picture> picture,
                               std::vector<Answer> newAnswers, bool closes) {
    closeWhenTouchOut = closes;
    onTouchOut = {};
    answers = std::move(newAnswers);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const bool isUsed = i < answers.size();
        if (isUsed) buttons[i]->object->NeedBelow<Label>(true).text = answers[i].label;
        buttons[i]->object->SetActive(isUsed);
    }
    icon->object->SetActive(picture != nullptr);
    icon->picture = std::move(picture);
    titleText->style.font = TextTranslator::Instance().GetFontByCurrentLanguage(titleFont);
    Write(*titleText, title, highestText);
    Write(*messageText, message, std::min(RoomForMessage(), highestText));
    container->SetActive(true);
    shownAt = The<Clock>().unscaled;
}

bool CommonPopup::IsNew() const { return The<Clock>().unscaled < shownAt + ignoreTouchesFor; }

// Returns the height that the other parts of the dialog leave for the message.
float CommonPopup::RoomForMessage() const {
    const Object& dialog = *messageText->object->parent;
    const Layout& layout = dialog.Need<Layout>();
    float room = container->Need<RectArea>().Size().y - 2 * (layout.padding.y + edge);
    for (const auto& part : dialog.children)
        if (part->IsActive() && &*part != messageText->object) room -= part->Need<RectArea>().Size().y + layout.spacing;
    return room;
}

void CommonPopup::Show(const std::string& title, const std::string& message, const std::string& answer, Callback<> then) {
    Show(title, message,
         {{answer, Callback<>(this,
                              [this, then] {
                                  Hide();
                                  then();
                              })}},
         false);
}

void CommonPopup::Ask(const std::string& title, const std::string& message, Callback<> onYes) {
    const auto hideAndGoOn = [this, onYes] {
        Hide();
        onYes();
    };
    Show(title, message, {{Translate("Yes"), {this, hideAndGoOn}}, {Translate("No"), {this, [this] { Hide(); }}}}, true);
}

void CommonPopup::AskBeforeLoss(const std::string& message, Callback<> onYes, Callback<> onNo) {
    const auto hideAnd = [this](const Callback<>& then) {
        return Callback<>(this, [this, then] {
            Hide();
            then();
        });
    };
    Show("", message, {{Translate("No"), hideAnd(onNo)}, {Translate("Yes"), hideAnd(onYes)}}, true);
    onTouchOut = onNo;
}

void CommonPopup::Hide() { container->SetActive(false); }

void CommonPopup::HideIfShowing(const std::string& message) {
    if (messageText->text == message) Hide();
}

void CommonPopup::OnClickButton(int index) {
    if (std::size_t(index) >= answers.size() || IsNew()) return;
    const Callback<> action = answers[std::size_t(index)].action; // a copy, as the action may open the next question
    action();
}

void CommonPopup::OnClickOutContainer() {
    if (!closeWhenTouchOut || IsNew()) return;
    const Callback<> then = onTouchOut;
    Hide();
    then();
}

REGISTER(CommonPopup)

}
