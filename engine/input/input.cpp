#include "engine/input/input.h"
#include <utility>

namespace engine {

void Input::Press(int finger, Vec2 place, Time at) {
    waiting.push_back({Event::Press, finger, place, at});
    hasLostFocus = false;
}

void Input::Move(int finger, Vec2 place) { waiting.push_back({Event::Move, finger, place, {}}); }
void Input::Release(int finger, bool isCancelled, Time at) {
    waiting.push_back({isCancelled ? Event::Cancel : Event::Release, finger, {}, at});
}
void Input::Type(std::string text) { waitingText += text; }
void Input::Drop(std::string file) { waitingFiles.push_back(std::move(file)); }

void Input::TurnWheel(Vec2 place, Vec2 notches) {
    wheelPlace = place;
    waitingWheel += notches;
}

void Input::AddBackListener(const Thing* owner, std::function<void()> run, int order) {
    RemoveBackListener(owner);
    const auto place = std::ranges::upper_bound(backListeners, order, {}, &BackListener::order);
    backListeners.insert(place, {{owner, std::move(run)}, order});
}

void Input::RemoveBackListener(const Thing* owner) {
    std::erase_if(backListeners, [&](const BackListener& listener) { return listener.call.IsOf(owner); });
}

void Input::DispatchBack() {
    std::erase_if(backListeners, [](const BackListener& listener) { return !listener.call; });
    if (!IsPressed(Key::Back) || backListeners.empty()) return;
    std::erase(pressed, Key::Back);                        // other code doesn't see the key
    const Callback<> listener = backListeners.back().call; // a copy, because it may remove itself
    listener();
}

static int FingerOf(Key laneKey) { return Touch::FirstLaneFinger + int(laneKey) - int(Key::Lane1); }

const Vec2* Input::PlaceOfLaneKey(Key key) const {
    constexpr int keys = int(Key::Lane8) - int(Key::Lane1) + 1;
    const int places = int(lanePlaces.size()), first = int(Key::Lane1) + (keys - places) / 2;
    const int lane = int(key) - first;
    return lane >= 0 && lane < places ? &lanePlaces[std::size_t(lane)] : nullptr;
}

void Input::PressKey(Key key, Time at) {
    if (key >= Key::Lane1 && isTextWanted) return;
    // A slow frame gets several keys at once. In the text, they stay in order.
    if (isTextWanted && key == Key::Backspace) Type("\b");
    if (isTextWanted && key == Key::Enter) Type("\n");
    waitingKeys.push_back({key, true});
    if (const Vec2* place = PlaceOfLaneKey(key)) Press(FingerOf(key), *place, at);
}

void Input::ReleaseKey(Key key, Time at) {
    waitingKeys.push_back({key, false});
    if (key >= Key::Lane1) Release(FingerOf(key), false, at);
}

void Input::ReleaseAll() {
    waiting.clear();
    waitingKeys.clear();
    for (const Touch& touch : touches)
        if (!touch.IsOver()) Release(touch.finger, true);
    for (const Key key : held) waitingKeys.push_back({key, false});
}

void Input::BeginFrame(double now) {
    std::erase_if(touches, &Touch::IsOver);
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::Stationary;
        touch.moved = {};
    }
    pressed.clear();
    released.clear();
    typed = std::exchange(waitingText, "");
    dropped = std::exchange(waitingFiles, {});
    wheel = std::exchange(waitingWheel, {});

    // Events that must wait for the next frame also hold back all later ones of the same finger or key.
    const auto takeUp = [](auto& events, auto source, auto isTaken) {
        for (auto& event : std::exchange(events, {})) {
            const bool hasEarlier = std::ranges::find(events, event.*source, source) != events.end();
            if (hasEarlier || !isTaken(event)) events.push_back(event);
        }
    };
    takeUp(waiting, &Event::finger, [&](Event& event) {
        if (!event.at) event.at = now;
        return TakeUp(event);
    });
    takeUp(waitingKeys, &KeyEvent::key, [&](const KeyEvent& event) { return TakeUp(event); });
}

// False if the finger has already begun or ended in this frame, because a touch can only have one phase in a frame.
bool Input::TakeUp(const Event& event) {
    const auto touch = std::ranges::find(touches, event.finger, &Touch::finger);
    if (touch == touches.end()) {
        if (event.kind == Event::Press)
            touches.push_back({.finger = event.finger, .place = event.place, .start = event.place, .at = *event.at});
        return true;
    }
    if (touch->phase == TouchPhase::Began || touch->IsOver()) return false;
    if (event.kind == Event::Release || event.kind == Event::Cancel) {
        touch->phase = event.kind == Event::Release ? TouchPhase::Ended : TouchPhase::Cancelled;
        touch->at = *event.at;
    } else if (event.place != touch->place) {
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
