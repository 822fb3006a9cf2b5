#pragma once
#include "engine/scene/component.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows a label's text in the player's language. The English text is what the label holds when it first appears. What
// code writes on the label from then on stays as it is; a label that only code writes on needs none of this.
class TextTranslatorUI : public Component {
public:
    Ref<Label> textUI;
    std::string id; // for derived classes

    virtual void OnUpdateTextLandguage(); // called at the start and when the language was changed

protected:
    void Wake() override;
    void Start() override { OnUpdateTextLandguage(); }

    std::string originText, originFont;
    std::string shownText; // what it wrote last: another text comes from code

private:
    bool isInitialized = false; // a label that never appeared has no English text yet

    // A copy of a label that has appeared knows the English text, and doesn't take the translation for it.
    FIELDS(TextTranslatorUI, Component, textUI, id, originText, originFont, shownText, isInitialized)
    OPERATIONS(OnUpdateTextLandguage)
};

}
