#include "engine/input/input.h"
#include <utility>

namespace engine {

constexpr int FIRST_LANE_FINGER = 100;

void Input::Press(int finger, Vec2 place) { waiting.push_back({Event::Press, finger, place}); }
void Input::Move(int finger, Vec2 place) { waiting.push_back({Event::Move, finger, place}); }
void Input::Release(int finger, bool isCancelled) {
    waiting.push_back({isCancelled ? Event::Cancel : Event::Release, finger, {}});
}
void Input::Type(std::string text) { waitingText += text; }

void Input::TurnWheel(Vec2 place, Vec2 notches) {
    pointer = place;
    waitingWheel += notches;
}

void Input::HearBack(const Thing* owner, std::function<void()> run) {
    StopHearingBack(owner);
    backHearers.emplace_back(owner, std::move(run));
}

void Input::StopHearingBack(const Thing* owner) {
    std::erase_if(backHearers, [&](const Callback<>& hearer) { return hearer.IsOf(owner); });
}

void Input::HandOutBack() {
    std::erase_if(backHearers, [](const Callback<>& hearer) { return !hearer; });
    if (!IsPressed(Key::Back) || backHearers.empty()) return;
    std::erase(pressed, Key::Back);               // nobody else hears it
    const Callback<> hearer = backHearers.back(); // which may stop hearing
    hearer();
}

void Input::PressKey(Key key) {
    const int lane = int(key) - int(Key::Lane1);
    if (lane >= 0 && isTextWanted) return;
    waitingKeys.push_back({key, true});
    if (lane >= 0 && lane < int(lanePlaces.size())) Press(FIRST_LANE_FINGER + lane, lanePlaces[std::size_t(lane)]);
}

void Input::ReleaseKey(Key key) {
    waitingKeys.push_back({key, false});
    if (key >= Key::Lane1) Release(FIRST_LANE_FINGER + int(key) - int(Key::Lane1));
}

void Input::ReleaseAll() {
    waiting.clear();
    waitingKeys.clear();
    for (const Touch& touch : touches)
        if (!touch.IsOver()) Release(touch.finger, true);
    for (const Key key : held) waitingKeys.push_back({key, false});
}

void Input::BeginFrame() {
    std::erase_if(touches, &Touch::IsOver);
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::Stationary;
        touch.moved = {};
    }
    pressed.clear();
    released.clear();
    typed = std::exchange(waitingText, "");
    wheel = std::exchange(waitingWheel, {});

    // What can't be taken up yet waits with all that follows from the same finger or key.
    const auto takeUp = [this](auto& events, auto source) {
        for (const auto& event : std::exchange(events, {})) {
            const bool hasEarlier = std::ranges::find(events, event.*source, source) != events.end();
            if (hasEarlier || !TakeUp(event)) events.push_back(event);
        }
    };
    takeUp(waiting, &Event::finger);
    takeUp(waitingKeys, &KeyEvent::key);
}

// False if the finger has already begun or ended in this frame: each is seen in a frame of its own.
bool Input::TakeUp(const Event& event) {
    const auto touch = std::ranges::find(touches, event.finger, &Touch::finger);
    if (touch == touches.end()) {
        if (event.kind == Event::Press)
            touches.push_back({.finger = event.finger, .place = event.place, .start = event.place});
        return true;
    }
    if (touch->phase == TouchPhase::Began || touch->IsOver()) return false;
    if (event.kind == Event::Release) touch->phase = TouchPhase::Ended;
    else if (event.kind == Event::Cancel) touch->phase = TouchPhase::Cancelled;
    else if (event.place != touch->place) {
        touch->phase = TouchPhase::Moved;
        touch->moved += event.place - touch->place;
        touch->place = event.place;
    }
    return true;
}

bool Input::TakeUp(const KeyEvent& event) {
    if (event.isDown) {
        if (IsPressed(event.key)) return false;
        pressed.push_back(event.key);
        if (!IsHeld(event.key)) held.push_back(event.key);
        return true;
    }
    if (IsPressed(event.key)) return false;
    if (std::erase(held, event.key)) released.push_back(event.key);
    return true;
}

}
