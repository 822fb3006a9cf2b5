#pragma once
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"
#include "engine/ui/controls.h"
#include "tests/support/colors.h"
#include <gtest/gtest.h>

namespace engine {

// A phone's screen with a pixel for each canvas unit, and a canvas on it. Positions are in canvas units from its
// middle.
class Screen : public testing::Test {
protected:
    void Frame(double seconds = 0.02) {
        input.BeginFrame();
        game.Frame(seconds);
    }
    Vec2 ToPixels(Vec2 place) const { return place + Vec2{320, 569}; }
    void Press(Vec2 place, int finger = 1) { input.Press(finger, ToPixels(place)), Frame(); }
    void Move(Vec2 place, int finger = 1) { input.Move(finger, ToPixels(place)), Frame(); }
    void Release(int finger = 1) { input.Release(finger), Frame(); }
    void Tap(Vec2 place) { Press(place), Release(); }
    // Waits until the player could have seen a change. Until then, a second tap may be ignored as a mistake.
    void WaitForNextTap() {
        for (int i = 0; i < 3; ++i) Frame(0.2);
    }

    Color Seen(Vec2 place) { return ColorAt(renderer.TakePicture(game), ToPixels(place)); }

    template<class T> T* Put(Object& parent, Vec2 place, Vec2 size) {
        Object* object = parent.AddNew("part");
        auto* area = object->Add<RectArea>();
        area->anchoredPosition = place;
        area->sizeDelta = size;
        return object->GetOrAdd<T>();
    }

    Clock clock;
    Input input;
    Renderer renderer{{.width = 640, .height = 1138, .hasWindow = false}};
    Provide<Input> providedInput{input};
    Provide<Renderer> providedRenderer{renderer};
    Game game{clock};
    Provide<Game> providedGame{game};
    Signal<>::Id handingOut = game.onBegin.Add(ForEver(), [] { DispatchTouches(); });
    Object& canvas = *game.root.AddNew("canvas");
    Canvas* top = canvas.Add<Canvas>();
};

inline void ExpectNear(Vec2 a, Vec2 b, float error = 0.01f) {
    EXPECT_NEAR(a.x, b.x, error);
    EXPECT_NEAR(a.y, b.y, error);
}

// Counts how often an event was raised.
struct Counter {
    int count = 0;
    explicit Counter(EventList& event) {
        event.Add(ForEver(), [this] { ++count; });
    }
};

}
