#include "engine/ui/controls.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/scene/game.h"

namespace engine {

constexpr float PRESS_TIME = 0.06f; // seconds that a button takes to shrink, and to grow again

REGISTER(Button)
REGISTER(Toggle)
REGISTER(Slider)
REGISTER(BackKey)
REGISTER(WritingArea)
REGISTER(TextField)
REGISTER(DropdownOption)
REGISTER(Dropdown)

// ---- button

void Button::Click() {
    if (!isInteractable || !IsOn()) return;
    if (clickOverride) clickOverride();
    else onClick.Invoke();
}

void Button::OnPress(const Touch&) { isPressed = isInteractable; }

void Button::OnRelease(const Touch&, bool isInside) {
    if (std::exchange(isPressed, false) && isInside) Click();
}

void Button::Step() {
    const float change = float(object->game->clock.unscaledDelta) / PRESS_TIME;
    pressed = Clamp01(pressed + (isPressed ? change : -change));
}

void Button::Disable() {
    isPressed = false;
    pressed = 0;
}

void Button::Change(DrawState& state, Matrix& world) {
    if (!isInteractable) state.tint = state.tint * disabledColor;
    if (pressed == 0) return;
    const float scale = Lerp(1, pressedScale, pressed);
    const Vec2 middle = RectangleOf(*object).Center();
    world = world * Matrix{{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, Vec3(middle * (1 - scale))};
}

// ---- toggle

void Toggle::Wake() {
    if (mark) mark->SetActive(isOn);
}

void Toggle::Set(bool on) {
    const bool isNew = std::exchange(isOn, on) != on;
    if (mark) mark->SetActive(isOn);
    if (isNew) onChanged.Invoke();
}

void Toggle::Click() {
    if (!isInteractable || !IsOn()) return;
    Set(!isOn);
    Button::Click();
}

// ---- slider

void Slider::Set(float wanted) {
    if (isWhole) wanted = std::round(wanted);
    wanted = std::clamp(wanted, std::min(from, to), std::max(from, to));
    const bool isNew = std::exchange(value, wanted) != wanted;
    Show();
    if (isNew) onChanged.Invoke();
}

void Slider::Show() {
    float Vec2::* along = isVertical ? &Vec2::y : &Vec2::x;
    const float share = from == to ? 0 : Clamp01((value - from) / (to - from));
    if (fill && fill->fillMethod != FillMethod::None) fill->fillAmount = share;
    else if (auto* area = fill ? fill->object->Get<RectArea>() : nullptr) area->anchorMax.*along = share;
    if (!handle) return;
    handle->anchorMin.*along = handle->anchorMax.*along = share;
    handle->Place(); // outside a canvas, nothing else places it
}

void Slider::OnPress(const Touch& touch) { OnDrag(touch); }

void Slider::OnDrag(const Touch& touch) {
    if (!isInteractable) return;
    const Box box = RectangleOf(*object);
    float Vec2::* along = isVertical ? &Vec2::y : &Vec2::x;
    Set(Lerp(from, to, Clamp01((ToLocal(touch.place) - box.min).*along / box.Size().*along)));
}

// ---- Back key

// Of all listeners, the one whose outermost canvas lies on top gets the key.
static void AddBackListener(const Component& owner, std::function<void()> run) {
    int order = 0;
    for (const Object* at = owner.object; at; at = at->parent)
        if (const auto* canvas = at->Get<Canvas>()) order = canvas->sortingOrder;
    The<Input>().AddBackListener(&owner, std::move(run), order);
}

void BackKey::Enable() {
    AddBackListener(*this, [this] {
        if (auto* button = object->Get<Button>()) button->Click();
        onBack.Invoke();
    });
}

void BackKey::Disable() { The<Input>().RemoveBackListener(this); }

// ---- text field

void WritingArea::Focus(bool focused) {
    if (isFocused == focused) return;
    isFocused = focused;
    Input& input = The<Input>();
    input.isTextWanted = focused;
    if (focused) AddBackListener(*this, [this] { Focus(false); });
    else input.RemoveBackListener(this);
    Show();
}

void TextField::Set(std::string wanted) {
    std::u32string letters = FromUtf8(wanted);
    std::erase_if(letters, [](char32_t c) { return c < ' ' || c == 0x7F; });
    if (maxLetters > 0 && letters.size() > std::size_t(maxLetters)) letters.resize(std::size_t(maxLetters));
    wanted = ToUtf8(letters);
    const bool isNew = text != wanted;
    text = std::move(wanted);
    Show();
    if (isNew) onChanged.Invoke();
}

void TextField::Show() {
    if (label) {
        label->text = IsFocused() ? text + "|" : text;
        label->style.hasTags = false;
    }
    if (placeholder) placeholder->object->SetActive(text.empty() && !IsFocused());
}

void TextField::OnRelease(const Touch&, bool isInside) {
    if (isInside) Focus(true);
}

void TextField::Step() {
    if (!IsFocused()) return;
    const Input& input = The<Input>();
    const bool isElsewhere = std::ranges::any_of(input.touches, [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && touch.taker.thingId != thingId;
    });
    if (isElsewhere) return Focus(false);

    std::u32string letters = FromUtf8(text);
    for (const char32_t letter : FromUtf8(input.typed)) {
        if (letter != '\b') letters += letter;
        else if (!letters.empty()) letters.pop_back();
    }
    if (!input.typed.empty()) Set(ToUtf8(letters));
    if (input.IsPressed(Key::Enter)) {
        Focus(false);
        onSubmit.Invoke();
    }
}

// ---- dropdown

void Dropdown::Wake() {
    if (list) list->SetActive(false);
    Show();
}

void Dropdown::Set(int wanted) {
    if (options.empty()) return;
    wanted = std::clamp(wanted, 0, int(options.size()) - 1);
    const bool isNew = std::exchange(value, wanted) != wanted;
    Show();
    if (isNew) onChanged.Invoke();
}

void Dropdown::Show() {
    const bool hasOne = value >= 0 && value < int(options.size());
    if (label) label->text = hasOne ? options[std::size_t(value)].text : "";
    if (image && hasOne) image->picture = options[std::size_t(value)].picture;
}

void Dropdown::Open(bool isOpen) {
    if (!rows.empty()) The<Input>().RemoveBackListener(this);
    for (const Ref<Object>& old : std::exchange(rows, {}))
        if (old) old->Destroy();
    if (list) list->SetActive(isOpen);
    if (!isOpen || !row) return;
    for (int i = 0; i < int(options.size()); ++i) {
        Object* option = Instantiate(*row, row->parent);
        option->SetActive(true);
        if (auto* text = option->GetBelow<Label>()) text->text = options[std::size_t(i)].text;
        if (auto* picture = option->GetBelow<Image>(); picture && options[std::size_t(i)].picture)
            picture->picture = options[std::size_t(i)].picture;
        option->GetOrAdd<Button>()->onClick.Add(this, [this, i] {
            Open(false);
            Set(i);
        });
        rows.push_back(option);
    }
    if (!rows.empty()) AddBackListener(*this, [this] { Open(false); });
}

void Dropdown::OnRelease(const Touch&, bool isInside) {
    if (isInside) Open(rows.empty());
}

// A touch outside the dropdown closes its list.
void Dropdown::Step() {
    if (rows.empty()) return;
    for (const Touch& touch : The<Input>().touches) {
        if (touch.phase != TouchPhase::Began) continue;
        const auto* taker = dynamic_cast<const Component*>(touch.taker.thingId.Find());
        const Object* at = taker ? taker->object : nullptr;
        while (at && at != object) at = at->parent;
        if (!at) return Open(false);
    }
}

}
