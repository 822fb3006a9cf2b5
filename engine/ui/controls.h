#pragma once
#include "engine/draw/drawable.h"
#include "engine/draw/font.h"
#include "engine/input/input.h"
#include "engine/scene/event_list.h"
#include "engine/ui/rect_area.h"

namespace engine {

enum class FillMethod { None, Horizontal, Vertical, Radial };
NAMED_VALUES(FillMethod, None, Horizontal, Vertical, Radial)

// A rectangle that is filled with a picture, or with plain colour if it has none.
class Image : public Drawable {
public:
    std::shared_ptr<Picture> picture;
    bool keepsAspect = false;
    Vec2 border; // nine-slice border of the picture, in its pixels; the corners aren't stretched
    FillMethod fillMethod = FillMethod::None;
    float fillAmount = 1;
    bool isFillReversed = false; // fills from the right, from the top, or counterclockwise

    void Draw(Painter&, const Matrix& world) override;
    Box LocalBounds() const override;

    FIELDS(Image, Drawable, picture, keepsAspect, border, fillMethod, fillAmount, isFillReversed)
};

// A text within a rectangle, with <color=#rrggbb> and other tags.
class Label : public Drawable {
public:
    std::string text;
    TextStyle style;
    float anchorY = 0.5f; // 1: the text begins at the top, 0: it ends at the bottom
    bool isWrapped = true;
    bool fitsWidth = false; // letters shrink so that the text stays in its rectangle
    int shownLetters = -1;  // for typewriter effects; -1: all

    Vec2 PreferredSize() const; // width of the text on a single line, and its height with line breaks
    int Letters() const;

    void Draw(Painter&, const Matrix& world) override;
    Box LocalBounds() const override;

    FIELDS(Label, Drawable, text, style, anchorY, isWrapped, fitsWidth, shownLetters)

private:
    const TextLayout& Layout(Vec2 space) const; // cached until the text, its look or `space` changes
    struct Laid;
    mutable std::shared_ptr<Laid> laid;
};

// Receives touches on a canvas. Only the topmost area under a finger gets the touch; areas below it and the game's
// lanes don't. A plain TouchArea does nothing, and so blocks touches.
class TouchArea : public Component {
public:
    bool isTakingTouches = true;

    virtual void OnPress(const Touch&) {}
    virtual void OnDrag(const Touch&) {}
    virtual void OnRelease(const Touch&, bool isInside) {} // isInside is also false for a cancelled touch
    // Called when a finger on this area, or on one within it, begins to move in a direction. If true, this area gets
    // the touch from now on.
    virtual bool WantsDrag(Vec2 way) const { return false; }
    virtual void OnWheel(Vec2 notches) {} // called if WantsDrag returns true for that direction

    Vec2 ToLocal(Vec2 screen) const; // converts a screen position to the object's own coordinates

    FIELDS(TouchArea, Component, isTakingTouches)
};

// The topmost touch area at a position on the screen, or null.
TouchArea* FindTouchArea(Vec2 screen);

// Passes this frame's touches to the touch areas, and stores in each touch which area took it. The app calls it at the
// start of a frame.
void DispatchTouches();

class Button : public TouchArea, public DrawStateChanger {
public:
    bool isInteractable = true;
    float pressedScale = 0.94f;               // size while it is pressed
    Color disabledColor{0.6f, 0.6f, 0.6f, 1}; // multiplied with the colours of everything in it
    EventList onClick;
    // Optional: called on a click instead of `onClick`. It has to invoke `onClick` itself, for example after an
    // animation.
    Callback<> clickOverride;

    virtual void Click(); // like a player's click, so it does nothing while disabled

    void OnPress(const Touch&) override;
    void OnRelease(const Touch&, bool isInside) override;
    void Change(DrawState&, Matrix& world) override;

    FIELDS(Button, TouchArea, isInteractable, pressedScale, disabledColor, onClick)
    OPERATIONS(Click)

protected:
    void Step() override;
    void Disable() override;

private:
    bool isPressed = false;
    float pressed = 0; // 0 to 1: how far it has shrunk
};

class Toggle : public Button {
public:
    bool isOn = false;
    Ref<Object> mark; // shown while on
    EventList onChanged;

    void Set(bool isOn); // raises onChanged for a different value only
    void Click() override;

    FIELDS(Toggle, Button, isOn, mark, onChanged)
    OPERATIONS(Set)

protected:
    void Wake() override;
};

class Slider : public TouchArea {
public:
    float from = 0, to = 1, value = 0;
    bool isVertical = false; // `from` is at the bottom
    bool isWhole = false;    // steps of 1
    bool isInteractable = true;
    Ref<Image> fill;
    Ref<RectArea> handle;
    EventList onChanged;

    void Set(float value); // raises onChanged for a different value only
    void Show();           // places fill and handle; call it after writing `value`

    void OnPress(const Touch&) override;
    void OnDrag(const Touch&) override;
    bool WantsDrag(Vec2 way) const override { return (std::abs(way.x) >= std::abs(way.y)) != isVertical; }

    FIELDS(Slider, TouchArea, from, to, value, isVertical, isWhole, isInteractable, fill, handle, onChanged)
    OPERATIONS(Set)

protected:
    void Wake() override { Show(); }
};

// Handles the Back key while it is enabled, unless something that lies over it or was enabled later handles it. Clicks
// the button of the same object, if there is one. A panel that can't be left has a BackKey that does nothing.
class BackKey : public Component {
public:
    EventList onBack;

    FIELDS(BackKey, Component, onBack)

protected:
    void Enable() override;
    void Disable() override;
};

// Base of the text fields. While focused, it gets what the player types; the Back key ends that.
class WritingArea : public TouchArea {
public:
    void Focus(bool isFocused);
    bool IsFocused() const { return isFocused; }

    FIELDS(WritingArea, TouchArea)

protected:
    virtual void Show() = 0; // shows the text, with a caret while focused
    void Disable() override { Focus(false); }

private:
    bool isFocused = false;
};

// A line of text that the player writes.
class TextField : public WritingArea {
public:
    std::string text;
    Ref<Label> label, placeholder;
    int maxLetters = 0; // 0: no limit
    EventList onChanged, onSubmit;

    void Set(std::string text); // raises onChanged for a different text only

    void OnRelease(const Touch&, bool isInside) override;

    FIELDS(TextField, WritingArea, text, label, placeholder, maxLetters, onChanged, onSubmit)
    OPERATIONS(Set)

protected:
    void Wake() override { Show(); }
    void Show() override;
    void Step() override;
};

struct DropdownOption {
    std::string text;
    std::shared_ptr<Picture> picture;

    FIELDS(DropdownOption, NoBase, text, picture)
};

// Shows one of several options, and a list of all while it is open.
class Dropdown : public TouchArea {
public:
    std::vector<DropdownOption> options;
    int value = 0;
    Ref<Label> label;
    Ref<Image> image;
    Ref<Object> list; // shown while open
    Ref<Object> row;  // inactive template of an option in the list; its first label and image show the option
    EventList onChanged;

    void Set(int value); // raises onChanged for a different value only
    void Open(bool isOpen);
    void Show(); // call it after writing `options` or `value`

    void OnRelease(const Touch&, bool isInside) override;

    FIELDS(Dropdown, TouchArea, options, value, label, image, list, row, onChanged)
    OPERATIONS(Set, Open)

protected:
    void Wake() override;
    void Step() override;
    void Disable() override { Open(false); }

private:
    std::vector<Ref<Object>> rows; // the list's rows while it is open
};

}
