#pragma once
#include "engine/base/math.h"
#include "engine/base/signal.h"
#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <vector>

union SDL_Event;

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

// A finger on the screen. The mouse and scripted fingers arrive the same way.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 place;    // pixels from the lower left corner
    Vec2 moved;    // since the last frame
    Vec2 start;    // where it began
    double at = 0; // when it began or ended: in a fast game that isn't when a frame hears of it
    Link taker;    // the button or other part of a screen that it fell on

    bool IsTaken() const { return taker.IsSet(); } // not meant for the game's lanes
    bool IsOfLaneKey() const { return finger >= FirstLaneFinger; }
    static constexpr int FirstLaneFinger = 100;
    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

// The lane keys are where A S D F J K L ; are on an English keyboard, whatever is written on them.
enum class Key {
    Back,
    Enter,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Space,
    Digit0,
    Digit1,
    Digit2,
    Lane1,
    Lane2,
    Lane3,
    Lane4,
    Lane5,
    Lane6,
    Lane7,
    Lane8
};

// What the player does in this frame. Each touch is seen Began in one frame and Ended or Cancelled in a later one,
// however short it was. Touches stand in the order in which they began.
class Input {
public:
    std::vector<Touch> touches;
    std::vector<Key> pressed, held, released; // keys; Back is also Esc
    std::string typed;                        // text that was entered in this frame
    std::vector<std::string> dropped;         // files that were dropped onto the window
    bool isTextWanted = false;                // a text field is open: lane keys are letters
    bool isElsewhere = false;                 // another window has the keyboard, and nobody has touched this one since
    bool isReturnIdle = false;                // the click that brings the window back does nothing else
    Vec2 wheel, pointer;                      // notches the mouse wheel was turned, up and right; and where it is

    bool IsPressed(Key key) const { return std::ranges::find(pressed, key) != pressed.end(); }
    bool IsHeld(Key key) const { return std::ranges::find(held, key) != held.end(); }

    // From the window, or from a test. They are taken up when the next frame begins; without a time they happen then.
    using Time = std::optional<double>; // of Clock::Real
    void Press(int finger, Vec2 place, Time at = {});
    void Move(int finger, Vec2 place);
    void Release(int finger, bool isCancelled = false, Time at = {});
    void PressKey(Key, Time at = {});
    void ReleaseKey(Key, Time at = {});
    void Type(std::string text);
    void Drop(std::string file);
    void TurnWheel(Vec2 place, Vec2 notches);
    void ReleaseAll();                                      // the player has turned to something else
    void Take(const SDL_Event&, Vec2 screen, Time at = {}); // an event of a window whose screen has so many pixels

    // Lane keys press fingers of their own at these places, which a running song sets: eight for all keys, or four for the
    // ones in the middle. No button feels them.
    void SetLanePlaces(std::vector<Vec2> places) { lanePlaces = std::move(places); }

    // The Back key goes to who asked for it last and is still there, so panels over panels close one by one. Where nobody
    // asked, it is a key like any other. Panels ask with a BackKey beside them.
    void HearBack(const Thing* owner, std::function<void()> run);
    void StopHearingBack(const Thing* owner);
    void HandOutBack(); // done by the app when a frame begins

    void BeginFrame(double now = 0);

private:
    struct Event {
        enum Kind { Press, Move, Release, Cancel } kind;
        int finger;
        Vec2 place;
        Time at;
    };
    struct KeyEvent {
        Key key;
        bool isDown;
    };
    bool TakeUp(const Event&);
    bool TakeUp(const KeyEvent&);
    const Vec2* PlaceOfLaneKey(Key) const; // none: no song listens to it
    bool BringsBack(Time click);           // the window

    std::vector<Event> waiting;
    std::vector<KeyEvent> waitingKeys;
    std::string waitingText;
    std::vector<std::string> waitingFiles;
    Vec2 waitingWheel;
    std::vector<Callback<>> backHearers; // the last one hears it
    std::vector<Vec2> lanePlaces;
    std::map<std::int64_t, int> screenFingers; // by the system's ids
    Time backSince;
    bool isRepeated = false; // the last key event was an auto-repeat outside a text field: ignored, as is its text
};

// What stands on a key of this keyboard, named by what an American one has there: "Ö" for ';' on a German one.
std::string PrintedOn(char key);

}
