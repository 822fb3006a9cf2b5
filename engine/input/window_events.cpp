#include "engine/base/text.h"
#include "engine/input/input.h"
#include <SDL.h>
#include <optional>

namespace engine {

constexpr int MOUSE_FINGER = 0;    // fingers of a screen are 1 and up
constexpr double returnTime = 0.1; // seconds; a click within this time after getting the focus counts as its cause

namespace {

std::optional<Key> KeyOf(SDL_Keycode code) {
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_SPACE: return Key::Space;
    case SDLK_0: return Key::Digit0;
    case SDLK_1: return Key::Digit1;
    case SDLK_2: return Key::Digit2;
    default: return {};
    }
}

std::optional<Key> LaneKeyAt(SDL_Scancode place) {
    constexpr SDL_Scancode places[] = {SDL_SCANCODE_A, SDL_SCANCODE_S, SDL_SCANCODE_D, SDL_SCANCODE_F,
                                       SDL_SCANCODE_J, SDL_SCANCODE_K, SDL_SCANCODE_L, SDL_SCANCODE_SEMICOLON};
    const auto found = std::ranges::find(places, place);
    if (found == std::end(places)) return {};
    return Key(int(Key::Lane1) + int(found - std::begin(places)));
}

bool IsPasting(const SDL_Keysym& key) { return key.sym == SDLK_v && (key.mod & (KMOD_CTRL | KMOD_GUI)); }

std::string CopiedText() {
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

// Converts to pixels from the lower left. SDL has window units here, which are larger than pixels on a high-DPI screen.
Vec2 MousePlace(Uint32 windowId, int x, int y, Vec2 screen) {
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    const Vec2 unit{width ? screen.x / float(width) : 1, height ? screen.y / float(height) : 1};
    return {(float(x) + 0.5f) * unit.x, screen.y - (float(y) + 0.5f) * unit.y};
}

}

void Input::HandleEvent(const SDL_Event& event, Vec2 screen, Time at) {
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
        if (event.type == SDL_MOUSEBUTTONUP) return Release(MOUSE_FINGER, false, at);
        if (ignoresFocusClick && BringsBack(at)) return;
        return Press(MOUSE_FINGER, MousePlace(event.button.windowID, event.button.x, event.button.y, screen), at);
    case SDL_MOUSEMOTION:
        if (event.motion.which == SDL_TOUCH_MOUSEID || !(event.motion.state & SDL_BUTTON_LMASK)) return;
        return Move(MOUSE_FINGER, MousePlace(event.motion.windowID, event.motion.x, event.motion.y, screen));
    case SDL_MOUSEWHEEL:
        return TurnWheel(MousePlace(event.wheel.windowID, event.wheel.mouseX, event.wheel.mouseY, screen),
                         {event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        const Vec2 place{event.tfinger.x * screen.x, (1 - event.tfinger.y) * screen.y};
        int free = 1; // the lowest number that no other finger has
        while (std::ranges::any_of(screenFingers, [&](const auto& finger) { return finger.second == free; })) ++free;
        const int finger = screenFingers.try_emplace(event.tfinger.fingerId, free).first->second;
        if (event.type == SDL_FINGERDOWN) return Press(finger, place, at);
        if (event.type == SDL_FINGERMOTION) return Move(finger, place);
        screenFingers.erase(event.tfinger.fingerId);
        return Release(finger, false, at);
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
        const auto lane = LaneKeyAt(event.key.keysym.scancode);
        const auto key = lane ? lane : KeyOf(event.key.keysym.sym);
        isRepeated = event.key.repeat && !isTextWanted;
        if (event.type == SDL_KEYDOWN && isTextWanted && IsPasting(event.key.keysym)) return Type(CopiedText());
        if (!key || isRepeated) return;
        return event.type == SDL_KEYDOWN ? PressKey(*key, at) : ReleaseKey(*key, at);
    }
    case SDL_TEXTINPUT:
        if (!isRepeated) Type(event.text.text);
        return;
    case SDL_DROPFILE: Drop(event.drop.file); return SDL_free(event.drop.file);
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) hasLostFocus = false, backSince = at;
        if (event.window.event != SDL_WINDOWEVENT_FOCUS_LOST) return;
        hasLostFocus = !SDL_HasScreenKeyboardSupport(); // false on phones, which show no other windows
        return ReleaseAll();
    default: return;
    }
}

// Some systems report the click before the change of focus, so `hasLostFocus` counts, too. Others don't change the
// focus on a click at all, so it is reset here: only the first click is ignored.
bool Input::BringsBack(Time click) {
    const bool isJustBack = click && backSince && *click - *backSince < returnTime;
    return std::exchange(hasLostFocus, false) || isJustBack;
}

std::string PrintedOn(char key) {
    const std::string usual(1, key);
    const std::string printed = SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_GetScancodeFromName(usual.c_str())));
    return printed.empty() ? usual : ToUpper(printed); // empty if no window has initialised the keyboard
}

}
