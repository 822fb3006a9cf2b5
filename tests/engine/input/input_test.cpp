#include "engine/input/input.h"
#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Begins a frame and returns phase, finger and x of each touch, for example "began 1 10".
std::vector<std::string> Seen(Input& input) {
    input.BeginFrame();
    std::vector<std::string> all;
    for (const Touch& touch : input.touches) {
        const char* phases[] = {"began", "moved", "stays", "ended", "cancelled"};
        all.push_back(std::string(phases[int(touch.phase)]) + " " + std::to_string(touch.finger) + " " +
                      std::to_string(int(touch.place.x)));
    }
    return all;
}
using Lines = std::vector<std::string>;

}

TEST(Input, ATouchBeginsAndEndsInDifferentFrames) {
    Input input;
    input.Press(1, {10, 0}); // a tap that is shorter than a frame
    input.Move(1, {15, 0});
    input.Release(1);
    input.Press(1, {30, 0}); // a second tap, in the same frame
    input.Press(2, {20, 0});
    EXPECT_EQ(Seen(input), (Lines{"began 1 10", "began 2 20"}));
    EXPECT_EQ(Seen(input), (Lines{"ended 1 15", "stays 2 20"}));
    EXPECT_EQ(input.touches[0].start, (Vec2{10, 0}));
    EXPECT_EQ(Seen(input), (Lines{"stays 2 20", "began 1 30"}));
    input.Move(2, {21, 0});
    input.Move(2, {25, 0});
    input.Release(1, true);
    EXPECT_EQ(Seen(input), (Lines{"moved 2 25", "cancelled 1 30"}));
    EXPECT_EQ(input.touches[0].moved, (Vec2{5, 0}));
    input.ReleaseAll();
    input.Release(7); // never touched the screen
    EXPECT_EQ(Seen(input), (Lines{"cancelled 2 25"}));
    EXPECT_EQ(Seen(input), (Lines{}));
}

TEST(Input, TouchesKeepTheirTimes) {
    Input input;
    input.Press(1, {}, 4.5);
    input.Release(1, false, 4.6);
    input.Press(2, {});
    input.BeginFrame(5);
    EXPECT_EQ(input.touches[0].at, 4.5);
    EXPECT_EQ(input.touches[1].at, 5) << "without a time of its own, the time of the frame counts";
    input.BeginFrame(6);
    EXPECT_EQ(input.touches[0].at, 4.6) << "its own time, although it was reported a frame later";
}

TEST(Input, LaneKeysActAsTouchesUnlessTextIsTyped) {
    Input input;
    input.PressKey(Key::Lane3);
    EXPECT_EQ(Seen(input), (Lines{})); // no song has set places for the lanes
    EXPECT_TRUE(input.IsPressed(Key::Lane3));
    input.ReleaseKey(Key::Lane3);
    Seen(input);
    input.SetLanePlaces({{10, 0}, {20, 0}, {30, 0}, {40, 0}});
    input.PressKey(Key::Lane4);
    input.PressKey(Key::Lane6);
    EXPECT_EQ(Seen(input), (Lines{"began 103 20", "began 105 40"}));
    input.ReleaseKey(Key::Lane6);
    EXPECT_EQ(Seen(input), (Lines{"stays 103 20", "ended 105 40"}));
    EXPECT_FALSE(input.IsPressed(Key::Lane4));
    EXPECT_TRUE(input.IsHeld(Key::Lane4));
    input.ReleaseKey(Key::Lane4);
    Seen(input);
    input.isTextWanted = true;
    input.PressKey(Key::Lane5);
    input.Type("j");
    EXPECT_EQ(Seen(input), (Lines{}));
    EXPECT_EQ(input.typed, "j");
    EXPECT_FALSE(input.IsHeld(Key::Lane5));
}

TEST(Input, FourLanesUseOnlyTheFourKeysInTheMiddle) {
    Input input;
    input.SetLanePlaces({{10, 0}, {20, 0}, {30, 0}, {40, 0}});
    for (const Key key : {Key::Lane2, Key::Lane3, Key::Lane6, Key::Lane7}) input.PressKey(key);
    EXPECT_EQ(Seen(input), (Lines{"began 102 10", "began 105 40"})) << "four lanes use the four keys in the middle";
    input.ReleaseAll();
    Seen(input);
    input.SetLanePlaces({{10, 0}, {20, 0}, {30, 0}, {40, 0}, {50, 0}, {60, 0}, {70, 0}, {80, 0}});
    input.PressKey(Key::Lane1);
    input.PressKey(Key::Lane8);
    EXPECT_EQ(Seen(input), (Lines{"began 100 10", "began 107 80"}));
}

TEST(Input, TakesMouseTouchAndKeyEventsOfTheWindow) {
    Input input;
    const auto take = [&](auto part, auto SDL_Event::* member) {
        SDL_Event event{};
        event.*member = part;
        input.HandleEvent(event, {200, 100});
    };
    take(SDL_MouseButtonEvent{.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 50, .y = 10},
         &SDL_Event::button);
    take(SDL_MouseButtonEvent{.type = SDL_MOUSEBUTTONDOWN, .which = SDL_TOUCH_MOUSEID, .button = SDL_BUTTON_LEFT},
         &SDL_Event::button);
    take(SDL_TouchFingerEvent{.type = SDL_FINGERDOWN, .fingerId = 1234567890123, .x = 0.5f, .y = 0.25f},
         &SDL_Event::tfinger);
    take(SDL_KeyboardEvent{.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_ESCAPE}}, &SDL_Event::key);
    EXPECT_EQ(Seen(input), (Lines{"began 0 50", "began 1 100"}));
    EXPECT_EQ(input.touches[0].place.y, 89.5f);
    EXPECT_EQ(input.touches[1].place.y, 75);
    EXPECT_TRUE(input.IsPressed(Key::Back));
    take(SDL_TouchFingerEvent{.type = SDL_FINGERUP, .fingerId = 1234567890123}, &SDL_Event::tfinger);
    take(SDL_WindowEvent{.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}, &SDL_Event::window);
    EXPECT_EQ(Seen(input), (Lines{"cancelled 0 50", "cancelled 1 100"}));
    EXPECT_TRUE(input.held.empty());
    EXPECT_TRUE(input.hasLostFocus);
    take(SDL_KeyboardEvent{.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_SEMICOLON, .sym = 0xF6}},
         &SDL_Event::key);
    EXPECT_EQ(Seen(input), (Lines{}));
    EXPECT_TRUE(input.IsPressed(Key::Lane8)) << "a German keyboard has an umlaut there";
    take(SDL_MouseButtonEvent{.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}, &SDL_Event::button);
    EXPECT_FALSE(input.hasLostFocus) << "a click counts as a return, even if the system reports no keyboard focus";
}

TEST(Input, CanIgnoreTheClickThatActivatesTheWindow) {
    Input input;
    const auto change = [&](SDL_WindowEventID what, double at) {
        SDL_Event event{};
        event.window = {.type = SDL_WINDOWEVENT, .event = Uint8(what)};
        input.HandleEvent(event, {200, 100}, at);
    };
    const auto click = [&](double at) {
        SDL_Event event{};
        event.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 50};
        input.HandleEvent(event, {200, 100}, at);
        return !Seen(input).empty();
    };
    input.ignoresFocusClick = true;
    change(SDL_WINDOWEVENT_FOCUS_LOST, 1);
    change(SDL_WINDOWEVENT_FOCUS_GAINED, 5);
    EXPECT_FALSE(click(5.01));
    EXPECT_TRUE(click(5.5));
    change(SDL_WINDOWEVENT_FOCUS_LOST, 6);
    input.BeginFrame();
    EXPECT_FALSE(click(7)) << "some systems report the click before the focus, or no focus at all";
    EXPECT_TRUE(click(7.5));
}

TEST(Input, PastesFromTheClipboardWhileATextFieldIsOpen) {
    ASSERT_EQ(SDL_VideoInit("offscreen"), 0);
    SDL_SetClipboardText("Sơn Tùng");
    SDL_Event paste{};
    paste.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}};
    Input input;
    std::string typed;
    for (const bool isOpen : {false, true}) {
        input.isTextWanted = isOpen;
        input.HandleEvent(paste, {200, 100});
        input.BeginFrame();
        typed += input.typed + ";";
    }
    EXPECT_EQ(typed, ";Sơn Tùng;");
    SDL_VideoQuit();
}
