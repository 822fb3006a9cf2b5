#pragma once
#include "engine/base/math.h"
#include <algorithm>
#include <string>
#include <vector>

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

// A finger on the screen. The mouse and scripted fingers arrive the same way.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 place;                                             // pixels from the lower left corner
    Vec2 moved;                                             // since the last frame
    Vec2 start;                                             // where it began
};

enum class Key { Back, Enter, Backspace, Delete, Left, Right, Up, Down, Space, Lane1, Lane2, Lane3, Lane4 };

// What the player does in this frame. Each touch is seen Began in one frame and Ended or Cancelled in a later one,
// however short it was, and stays at its place in the list.
class Input {
public:
    std::vector<Touch> touches;
    std::vector<Key> pressed, held, released;               // keys; Back is also Esc
    std::string typed;                                      // text that was entered in this frame
    bool isTextWanted = false;                              // a text field is open: lane keys are letters

    bool IsPressed(Key key) const { return std::ranges::find(pressed, key) != pressed.end(); }
    bool IsHeld(Key key) const { return std::ranges::find(held, key) != held.end(); }

    // From the window, or from a test. They are taken up when the next frame begins.
    void Press(int finger, Vec2 place);
    void Move(int finger, Vec2 place);
    void Release(int finger, bool isCancelled = false);
    void PressKey(Key);
    void ReleaseKey(Key);
    void Type(std::string text);

    // D, F, J and K press fingers of their own at these places, which a running song sets.
    void SetLanePlaces(std::vector<Vec2> places) { lanePlaces = std::move(places); }

    void BeginFrame();

private:
    struct Event { enum Kind { Press, Move, Release, Cancel } kind; int finger; Vec2 place; };
    std::vector<Event> waiting;
    std::vector<Vec2> lanePlaces;
    std::vector<Key> waitingPressed, waitingReleased;
    std::string waitingText;
};

}
