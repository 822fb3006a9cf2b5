#pragma once
#include "engine/scene/component.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Translates the text that a label has when it first appears. Texts that code sets later stay as they are, so labels
// that only get their text from code don't need this.
class TextTranslatorUI : public Component {
public:
    Ref<Label> textUI;
    std::string id; // not used here; HighScore stores the key of its score in it

    virtual void OnUpdateTextLandguage(); // called at the start and when the language was changed

protected:
    void Wake() override;
    void Start() override { OnUpdateTextLandguage(); }

    std::string originText, originFont;
    std::string shownText; // the last text that this component has set; any other text comes from code

private:
    bool isInitialized = false; // false until the label has appeared, since `originText` isn't known before

    // All of these are copied with the label. Otherwise, a copy would treat the translation as the English text.
    FIELDS(TextTranslatorUI, Component, textUI, id, originText, originFont, shownText, isInitialized)
    OPERATIONS(OnUpdateTextLandguage)
};

}
