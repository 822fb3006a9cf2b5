#include "game/ui/localisation/in_script_text_translator_ui.h"
#include "engine/base/register.h"

namespace turnsong {

// What the label holds meanwhile is no text to translate, unless it was handed over before.
void InScriptTextTranslatorUI::Wake() {
    const std::string given = originText;
    TextTranslatorUI::Wake();
    originText = given;
}

void InScriptTextTranslatorUI::OnUpdateTextLandguage() {
    if (textUI) shownText = textUI->text;
    TextTranslatorUI::OnUpdateTextLandguage();
}

REGISTER(InScriptTextTranslatorUI)

}
