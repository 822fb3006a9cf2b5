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

// A finger on the screen. The mouse, lane keys and simulated players are fingers, too.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 place;    // pixels from the lower left corner
    Vec2 moved;    // distance since the last frame
    Vec2 start;    // where the touch began
    double at = 0; // exact Clock::Real() time at which the touch began or, once it is over, ended
    Link taker;    // the button or other control that it began on, if any

    bool IsTaken() const { return taker.IsSet(); } // meant for a control, and not for the game's lanes
    bool IsOfLaneKey() const { return finger >= FirstLaneFinger; }
    static constexpr int FirstLaneFinger = 100;
    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

// Lane keys go by position, not by letter: they are where an English keyboard has A S D F J K L and the semicolon.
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

// What the player does in this frame. Even the shortest touch lasts two frames: its phase is Began in one, and Ended or
// Cancelled in a later one. Touches are in the order in which they began.
class Input {
public:
    std::vector<Touch> touches;
    std::vector<Key> pressed, held, released; // keys; Esc counts as Back
    std::string typed;                        // text of this frame; "\b" is Backspace and "\n" Enter, in text fields
    std::vector<std::string> dropped;         // files that were dropped onto the window
    bool isTextWanted = false;                // a text field is open, so lane keys are letters
    bool hasLostFocus = false;                // another window has the focus, and this one hasn't been touched since
    bool ignoresFocusClick = false;           // set to ignore the click that gives the window its focus back
    Vec2 wheel;                               // notches that the mouse wheel was turned, right and up
    Vec2 wheelPlace;                          // the mouse's position when the wheel was last turned, in pixels

    bool IsPressed(Key key) const { return std::ranges::find(pressed, key) != pressed.end(); }
    bool IsHeld(Key key) const { return std::ranges::find(held, key) != held.end(); }

    // Window events, simulated players and tests call these functions. They take effect at the beginning of the next
    // frame. If `at` is missing, the event gets the time of that frame.
    using Time = std::optional<double>; // of Clock::Real
    void Press(int finger, Vec2 place, Time at = {});
    void Move(int finger, Vec2 place);
    void Release(int finger, bool isCancelled = false, Time at = {});
    void PressKey(Key, Time at = {});
    void ReleaseKey(Key, Time at = {});
    void Type(std::string text);
    void Drop(std::string file);
    void TurnWheel(Vec2 place, Vec2 notches);
    void ReleaseAll(); // ends all touches and keys, because the player has left the window
    // Handles an event of the window. `screen` is the window's size in pixels.
    void HandleEvent(const SDL_Event&, Vec2 screen, Time at = {});

    // Makes the lane keys act as fingers at these places, for example during a song: all eight keys, or D F J K for
    // four places. Buttons ignore these fingers.
    void SetLanePlaces(std::vector<Vec2> places) { lanePlaces = std::move(places); }

    // Only one listener gets the Back key, so that panels on top of each other close one by one: the listener with the
    // highest order, and of several the newest. Without listeners, Back is an ordinary key. Panels have a BackKey
    // component for this.
    void AddBackListener(const Thing* owner, std::function<void()> run, int order = 0);
    void RemoveBackListener(const Thing* owner);
    void DispatchBack(); // called at the beginning of a frame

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
    struct BackListener {
        Callback<> call;
        int order;
    };
    bool TakeUp(const Event&);
    bool TakeUp(const KeyEvent&);
    const Vec2* PlaceOfLaneKey(Key) const; // null if this key doesn't act as a finger now
    bool BringsBack(Time click);           // true if this click has given the window its focus back

    std::vector<Event> waiting;
    std::vector<KeyEvent> waitingKeys;
    std::string waitingText;
    std::vector<std::string> waitingFiles;
    Vec2 waitingWheel;
    std::vector<BackListener> backListeners; // by order; only the last one is called
    std::vector<Vec2> lanePlaces;
    std::map<std::int64_t, int> screenFingers; // Touch::finger by the system's id
    Time backSince;
    bool isRepeated = false; // the last key event was an auto-repeat outside a text field: ignored, as is its text
};

// The label of a key on the player's keyboard, found by its label on an American one: ';' gives "Ö" on a German one.
std::string PrintedOn(char key);

}
