#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A line of text that appears letter by letter, is read, and goes: the lyrics of a song for example.
class TextAnimation : public Component {
public:
    // set in the scene
    Ref<Label> textUI;
    bool isPlayAnimation = true;    // else it is there at once
    bool autoHideWhenFinish = true; // else it stays
    int timeDisplayBeforeHide = 0;  // seconds for which the whole line is shown

    void Play(const std::string& text); // instead of what is shown

private:
    void Finish();

    FIELDS(TextAnimation, Component, textUI, isPlayAnimation, autoHideWhenFinish, timeDisplayBeforeHide)
    OPERATIONS(Play)
};

}
