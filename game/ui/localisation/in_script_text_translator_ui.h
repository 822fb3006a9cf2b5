#pragma once
#include "game/ui/localisation/text_translator_ui.h"

namespace turnsong {

// Translates a label whose English text comes from code. The settings screen updates it when the language is changed.
class InScriptTextTranslatorUI : public TextTranslatorUI {
public:
    // Shows an English text on a label in the player's language, and updates it when the language is changed.
    static void Show(Label&, const std::string& english);

    void SetOriginText(const std::string& english) { originText = english; }
    void OnUpdateTextLandguage() override; // unlike the base class, also replaces a text that code has set

protected:
    void Wake() override;
    void Start() override {}

    FIELDS(InScriptTextTranslatorUI, TextTranslatorUI)
};

}
