#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Scrolls a line of text across the screen, again and again.
class TextScroller : public Component {
public:
    // set in the scene
    Ref<Label> uiText;
    float speed = 1; // 1 means 200 canvas units per second
    bool moveRight = true;
    int numberTextDupplicate = 1; // number of copies of the text in the line
    float offsetX = 0;            // start of a text that moves left, relative to the right edge of the screen
    bool auToStart = true;
    float offsetOverflow = 0; // canvas units by which a text can be wider than its label before IsOverflow returns true

    void Init(); // remembers the current position, to which Stop returns
    void Stop();
    bool IsOverflow() const;
    void OnTextChange(); // call this after setting another text; scrolls it from its beginning
    void MoveText();

protected:
    void Wake() override { Init(); }
    void Start() override;

private:
    void Pass();

    Vec3 homePosition;
    bool isInitialized = false;

    FIELDS(TextScroller, Component, uiText, speed, moveRight, numberTextDupplicate, offsetX, auToStart, offsetOverflow)
    OPERATIONS(Stop, OnTextChange, MoveText)
};

}
