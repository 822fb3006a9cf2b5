#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Lets a text run through the screen on a line, again and again.
class TextScroller : public Component {
public:
    // set in the scene
    Ref<Label> uiText;
    float speed = 1; // 200 canvas units a second
    bool moveRight = true;
    int numberTextDupplicate = 1; // how often the line holds the text
    float offsetX = 0;            // of where a text that moves left begins, from the right edge of the screen
    bool auToStart = true;
    float offsetOverflow = 0; // by how much a text may be wider than its place and still fit

    void Init(); // from now on it goes home to where it is
    void Stop();
    bool IsOverflow() const;
    void OnTextChange(); // runs from the beginning
    void MoveText();

protected:
    void Wake() override { Init(); }
    void Start() override;

private:
    void Pass();

    Vec3 homePosition;
    bool isInitialized = false;

    FIELDS(TextScroller, Component, uiText, speed, moveRight, numberTextDupplicate, offsetX, auToStart, offsetOverflow)
    OPERATIONS(Stop, OnTextChange)
};

}
