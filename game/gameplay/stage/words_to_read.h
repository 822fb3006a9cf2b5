#pragma once
#include "engine/scene/object.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Beside an animator that writes words and takes them away again: it stands still while they are read.
class WordsToRead : public Component {
public:
    Ref<Label> words;

    float Pause() const { return pause; } // seconds that they took longer; 0 until they were complete

    FIELDS(WordsToRead, Component, words)

protected:
    void Enable() override { pause = left = 0; }
    void Step() override;

private:
    float pause = 0, left = 0;
};

}
