#include "game/ui/localisation/in_script_text_translator_ui.h"
#include "engine/base/register.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

// The base class assumes that the label's current text is the English one. Here, only SetOriginText sets the English
// text.
void InScriptTextTranslatorUI::Wake() {
    const std::string given = originText;
    TextTranslatorUI::Wake();
    originText = given;
}

void InScriptTextTranslatorUI::Show(Label& label, const std::string& english) {
    auto& translator = *label.object->GetOrAdd<InScriptTextTranslatorUI>();
    if (!std::exchange(translator.textUI, &label)) translator.originFont = label.style.font;
    translator.SetOriginText(english);
    label.text = Translate(english);
}

void InScriptTextTranslatorUI::OnUpdateTextLandguage() {
    if (textUI) shownText = textUI->text;
    TextTranslatorUI::OnUpdateTextLandguage();
}

REGISTER(InScriptTextTranslatorUI)

}
