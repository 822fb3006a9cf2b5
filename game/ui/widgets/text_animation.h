#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A line of text that appears letter by letter, and disappears after a while: lyrics, for example.
class TextAnimation : public Component {
public:
    // set in the template
    Ref<Label> textUI;
    bool isPlayAnimation = true;    // if false, the whole text appears immediately
    bool autoHideWhenFinish = true; // if false, the text stays
    int timeDisplayBeforeHide = 0;  // how long the whole line is shown, in seconds

    void Play(const std::string& text); // replaces the current text

private:
    void Finish();

    FIELDS(TextAnimation, Component, textUI, isPlayAnimation, autoHideWhenFinish, timeDisplayBeforeHide)
    OPERATIONS(Play)
};

}
