#pragma once
#include "game/ui/localisation/text_translator_ui.h"

namespace turnsong {

// For a label whose English text comes from code. The translation changes when its owner or the settings screen
// refreshes it.
class InScriptTextTranslatorUI : public TextTranslatorUI {
public:
    // Shows an English text on a label in the player's language, and updates it when the language is changed.
    static void Show(Label&, const std::string& english);

    void SetOriginText(const std::string& english) { originText = english; }
    void OnUpdateTextLandguage() override; // even if the label has another text by now

protected:
    void Wake() override;
    void Start() override {}

    FIELDS(InScriptTextTranslatorUI, TextTranslatorUI)
};

}
