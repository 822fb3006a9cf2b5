#include "game/ui/widgets/common_popup.h"
#include "engine/base/register.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

constexpr float highestText = 480; // canvas units; letters of a longer one shrink

CommonPopup* CommonPopup::Shared::operator->() const {
    static Ref<CommonPopup> instance;
    return &KeptFromTemplate(instance, "templates/CommonPopup");
}

// The dialog is as high as what it says, and an empty text takes no room.
static void Write(Label& label, const std::string& text) {
    label.text = text;
    label.object->SetActive(!text.empty());
    RectArea& area = *label.object->Get<RectArea>();
    area.SetSize({area.Size().x, std::min(label.PreferredSize().y, highestText)});
}

void CommonPopup::Wake() {
    if (canvas) savedSortingOrder = canvas->sortingOrder;
    for (std::size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->onClick.Add(this, [this, i] { OnClickButton(int(i)); });
    if (buttonClose) buttonClose->onClick.Add(this, [this] { OnClickOutContainer(); });
}

void CommonPopup::Show(const std::string& title, const std::string& message, std::vector<Answer> newAnswers,
                       bool closes) {
    Write(*titleText, title);
    Write(*messageText, message);
    closeWhenTouchOut = closes;
    answers = std::move(newAnswers);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const bool isUsed = i < answers.size();
        if (isUsed) buttons[i]->object->GetBelow<Label>(true)->text = answers[i].label;
        buttons[i]->object->SetActive(isUsed);
    }
    container->SetActive(true);
}

void CommonPopup::ShowWithIcon(const std::string& title, const std::string& message, std::shared_ptr<Picture> picture,
                               std::vector<Answer> newAnswers, bool closes) {
    Show(title, message, std::move(newAnswers), closes);
    icon->object->SetActive(picture != nullptr);
    if (picture) icon->picture = std::move(picture);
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
    const auto translated = [](const char* english) {
        return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(english);
    };
    const auto hideAndGoOn = [this, onYes] {
        Hide();
        onYes();
    };
    Show(title, message, {{translated("Yes"), {this, hideAndGoOn}}, {translated("No"), {this, [this] { Hide(); }}}},
         true);
}

void CommonPopup::Hide() { container->SetActive(false); }

void CommonPopup::OnClickButton(int index) {
    if (std::size_t(index) >= answers.size()) return;
    const Callback<> action = answers[std::size_t(index)].action; // it may show the next question
    action();
}

void CommonPopup::OnClickOutContainer() {
    if (closeWhenTouchOut) Hide();
}

REGISTER(CommonPopup)

}
