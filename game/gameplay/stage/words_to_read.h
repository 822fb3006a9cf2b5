#pragma once
#include "engine/scene/object.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// For an object whose animator types a text and removes it again: pauses the animator to leave time for reading.
class WordsToRead : public Component {
public:
    Ref<Label> words;

    float Pause() const { return pause; } // how many seconds the animator is paused; 0 until the text is complete

    FIELDS(WordsToRead, Component, words)

protected:
    void Enable() override { pause = left = 0; }
    void Step() override;

private:
    float pause = 0, left = 0;
};

}
