#pragma once
#include "game/ui/localisation/text_translator_ui.h"

namespace turnsong {

// For a label whose English text comes from code. It changes when its owner or the settings screen refreshes it.
class InScriptTextTranslatorUI : public TextTranslatorUI {
public:
    // Writes an English text on a label in the player's language, now and after he has chosen another one.
    static void Show(Label&, const std::string& english);

    void SetOriginText(const std::string& english) { originText = english; }
    void OnUpdateTextLandguage() override; // whatever the label holds meanwhile

protected:
    void Wake() override;
    void Start() override {}

    FIELDS(InScriptTextTranslatorUI, TextTranslatorUI)
};

}
