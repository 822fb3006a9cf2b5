#include "game/ui/localisation/text_translator_ui.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(TextTranslatorUI)

void TextTranslatorUI::Wake() {
    if (std::exchange(isInitialized, true) || !textUI) return;
    originText = shownText = textUI->text;
    originFont = textUI->style.font;
}

void TextTranslatorUI::OnUpdateTextLandguage() {
    if (!isInitialized || !textUI || GameConfig::SETTING_LANGUAGE_ENABLE < 1) return;
    const TextTranslator& translator = TextTranslator::Instance();
    textUI->style.font = translator.GetFontByCurrentLanguage(originFont);
    if (!originText.empty() && textUI->text == shownText)
        textUI->text = shownText = translator.GetCurrentLanguageTextByContentDefault(originText);
}

}
