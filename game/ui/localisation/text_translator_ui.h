#pragma once
#include "engine/scene/component.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows a label's text in the player's language. The English text is what the label holds when it first appears.
class TextTranslatorUI : public Component {
public:
    Ref<Label> textUI;
    std::string id; // for derived classes

    virtual void OnUpdateTextLandguage(); // called at the start and when the language was changed

protected:
    void Wake() override;
    void Start() override { OnUpdateTextLandguage(); }

    std::string originText, originFont;

private:
    bool isInitialized = false; // a label that never appeared has no English text yet

    FIELDS(TextTranslatorUI, Component, textUI, id)
    OPERATIONS(OnUpdateTextLandguage)
};

}
