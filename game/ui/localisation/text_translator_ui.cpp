#include "game/ui/localisation/text_translator_ui.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(TextTranslatorUI)

void TextTranslatorUI::Wake() {
    if (textUI) {
        originText = textUI->text;
        originFont = textUI->style.font;
    }
    isInitialized = true;
}

void TextTranslatorUI::OnUpdateTextLandguage() {
    if (!isInitialized || !textUI || GameConfig::SETTING_LANGUAGE_ENABLE < 1) return;
    const TextTranslator& translator = TextTranslator::Instance();
    if (!originText.empty()) textUI->text = translator.GetCurrentLanguageTextByContentDefault(originText);
    textUI->style.font = translator.GetFontByCurrentLanguage(originFont);
}

}
