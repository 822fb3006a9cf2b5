#include "engine/ui/layout.h"
#include "engine/ui/long_text_field.h"
#include "screen.h"

using namespace engine;

TEST_F(Screen, TheTopmostAreaGetsTheTouchAndTheLanesDont) {
    auto* below = Put<Button>(canvas, {}, {300, 300});
    auto* cover = Put<TouchArea>(canvas, {100, 0}, {100, 300});
    Counter clicks(below->onClick);
    Tap({0, 0});
    EXPECT_EQ(clicks.count, 1);
    Tap({100, 0}); // swallowed by the cover
    EXPECT_EQ(clicks.count, 1);
    cover->isTakingTouches = false;
    WaitForNextTap();
    Tap({100, 0});
    EXPECT_EQ(clicks.count, 2);
    cover->isTakingTouches = true;
    Object* popup = game.root.AddNew("popup");
    popup->SetIndex(0);
    popup->Add<Canvas>()->sortingOrder = 3;
    auto* button = Put<Button>(*popup, {100, 0}, {50, 50});
    Counter others(button->onClick);
    WaitForNextTap();
    Press({100, 0});
    EXPECT_TRUE(input.touches[0].IsTaken());
    Release();
    EXPECT_EQ(others.count, 1);
    Press({0, 400});
    EXPECT_FALSE(input.touches[0].IsTaken());
}

TEST_F(Screen, AClickBeginsAndEndsOnTheButton) {
    auto* button = Put<Button>(canvas, {}, {100, 100});
    Counter clicks(button->onClick);
    Press({0, 0});
    Move({200, 0});
    Release();
    Press({200, 0});
    Move({0, 0});
    Release();
    EXPECT_EQ(clicks.count, 0);
    Press({0, 0});
    input.Release(1, true);
    Frame();
    EXPECT_EQ(clicks.count, 0);
    button->isInteractable = false;
    Tap({0, 0});
    button->Click();
    EXPECT_EQ(clicks.count, 0);
    button->isInteractable = true;
    button->object->scale = {0, 0, 1}; // like a button that will appear by growing
    Tap({0, 0});
    Tap({20, 0});
    EXPECT_EQ(clicks.count, 0);
    button->object->scale = {1, 1, 1};
    Press({0, 0});
    button->object->SetActive(false); // hidden while it is held
    Release();
    EXPECT_EQ(clicks.count, 0);
    button->object->SetActive(true);
    button->onClick.Add(button, [&] { button->object->DestroyNow(); });
    Tap({0, 0});
    EXPECT_EQ(clicks.count, 1);
    Tap({0, 0});
}

TEST_F(Screen, AHastySecondTapDoesNotClickAButtonThatHasJustAppeared) {
    auto* below = Put<Button>(canvas, {}, {300, 300});
    auto* back = Put<Button>(canvas, {}, {100, 100});
    Counter others(below->onClick);
    back->onClick.Add(ForEver(), [&] { back->object->SetActive(false); });
    Tap({0, 0});
    Frame(0.1);
    Tap({20, 0});
    EXPECT_EQ(others.count, 0);
    Tap({140, 0});
    EXPECT_EQ(others.count, 1) << "far enough from the first tap to be meant for this button";
    WaitForNextTap();
    Tap({0, 0});
    Tap({0, 0});
    EXPECT_EQ(others.count, 3);
}

TEST_F(Screen, AFingerCannotClickWhatAnotherFingerHasCovered) {
    auto* opens = Put<Button>(canvas, {200, 0}, {100, 100});
    auto* below = Put<Button>(canvas, {-200, 0}, {100, 100});
    auto* within = Put<Button>(*below->object, {}, {20, 20});
    auto* panel = Put<TouchArea>(canvas, {}, {600, 300});
    panel->object->SetActive(false);
    opens->onClick.Add(ForEver(), [&] { panel->object->SetActive(true); });
    Counter clicks(below->onClick);
    for (const double later : {0.0, 0.3}) {
        Press({200, 0}, 1);
        Press({-200, 30}, 2);
        input.Release(1);
        if (later > 0) Frame(later);
        Release(2);
        EXPECT_TRUE(panel->IsOn());
        EXPECT_EQ(clicks.count, 0) << later;
        panel->object->SetActive(false);
        WaitForNextTap();
    }
    Press({-249, 0}); // at its edge; a pressed button shrinks, so the edge moves away from the finger
    Frame(0.3);
    Release();
    EXPECT_EQ(clicks.count, 1);
    Press({-200, 30});
    Move({-200, 0}); // onto its child, which counts as a part of it
    Release();
    EXPECT_TRUE(within->IsOn());
    EXPECT_EQ(clicks.count, 2);
}

TEST_F(Screen, TogglesSlidersAndDropdownsReportOnlyChanges) {
    auto* toggle = Put<Toggle>(canvas, {}, {50, 50});
    toggle->mark = toggle->object->AddNew("mark");
    Counter toggled(toggle->onChanged);
    Tap({0, 0});
    EXPECT_TRUE(toggle->isOn && toggle->mark->IsActive());
    toggle->Set(true);
    EXPECT_EQ(toggled.count, 1);

    auto* slider = Put<Slider>(canvas, {0, 200}, {200, 40});
    slider->to = 10;
    slider->isWhole = true;
    slider->fill = Put<Image>(*slider->object, {}, {10, 10});
    slider->fill->fillMethod = FillMethod::Horizontal;
    Counter slid(slider->onChanged);
    Press({-60, 200});
    EXPECT_EQ(slider->value, 2);
    Move({-59, 200});
    EXPECT_EQ(slid.count, 1);
    Move({500, 300}); // a finger keeps holding the slider after leaving it
    Release();
    EXPECT_EQ(slider->value, 10);
    EXPECT_EQ(slider->fill->fillAmount, 1);
    slider->Set(99);
    EXPECT_EQ(slid.count, 2);

    auto* dropdown = Put<Dropdown>(canvas, {0, 400}, {200, 40});
    dropdown->options = {{"easy"}, {"normal"}, {"hard"}};
    dropdown->label = Put<Label>(*dropdown->object, {}, {200, 40});
    dropdown->list = Put<Layout>(*dropdown->object, {0, -80}, {200, 120})->object;
    dropdown->row = Put<Label>(*dropdown->list, {}, {200, 40})->object;
    dropdown->row->SetActive(false);
    Counter chosen(dropdown->onChanged);
    Tap({0, 400});
    Tap({0, 280});
    EXPECT_EQ(dropdown->value, 2);
    EXPECT_EQ(dropdown->label->text, "hard");
    EXPECT_FALSE(dropdown->list->IsActive());
    Tap({0, 400});
    EXPECT_TRUE(dropdown->list->IsActive());
    Tap({0, -500}); // anywhere else
    EXPECT_FALSE(dropdown->list->IsActive());
    dropdown->Set(2);
    EXPECT_EQ(chosen.count, 1);
}

TEST_F(Screen, SlidersCanBeVertical) {
    auto* slider = Put<Slider>(canvas, {}, {40, 200});
    slider->isVertical = true;
    slider->handle = Put<RectArea>(*slider->object, {}, {40, 40});
    Tap({0, 50});
    EXPECT_EQ(slider->value, 0.75f);
    EXPECT_EQ(slider->handle->anchorMin, (Vec2{0.5f, 0.75f}));
}

TEST_F(Screen, TheBackKeyGoesToWhatWasOpenedLast) {
    const auto back = [&] {
        input.PressKey(Key::Back);
        input.ReleaseKey(Key::Back);
        Frame();
        const bool isFree = input.IsPressed(Key::Back);
        Frame();
        return isFree;
    };
    EXPECT_TRUE(back()) << "no component has asked for the key";
    std::string heard;
    std::vector<Object*> panels;
    for (const char* name : {"page", "panel"}) {
        auto* button = Put<Button>(canvas, {}, {100, 100});
        button->onClick.Add(button, [&heard, name, button] {
            heard += std::string(name) + " ";
            button->object->SetActive(false);
        });
        button->object->Add<BackKey>();
        panels.push_back(button->object);
    }
    auto* field = Put<TextField>(canvas, {200, 0}, {50, 50});
    field->Focus(true);
    EXPECT_FALSE(back());
    EXPECT_FALSE(field->IsFocused());
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(back());
    EXPECT_EQ(heard, "panel ");
    panels[0]->DestroyNow();
    EXPECT_TRUE(back());
    EXPECT_EQ(heard, "panel ");
}

TEST_F(Screen, TheBackKeyGoesToTheTopmostCanvas) {
    Object& popup = *game.root.AddNew("popup");
    popup.Add<Canvas>()->sortingOrder = 1;
    std::string heard;
    for (Object* opened : {&popup, &canvas})
        opened->AddNew("panel")->Add<BackKey>()->onBack.Add(ForEver(), [&heard, opened] { heard += opened->name; });
    input.PressKey(Key::Back);
    Frame();
    EXPECT_EQ(heard, "popup");
}

TEST_F(Screen, TheCursorOfALongTextFieldMovesByWrappedLines) {
    auto* view = Put<ScrollView>(canvas, {}, {300, 200});
    auto* field = Put<LongTextField>(*view->object, {}, {300, 20});
    field->view = view;
    field->label = field->object->Add<Label>();
    field->label->style.hasTags = false;
    view->content = field->object->Get<RectArea>();
    std::string text;
    for (int i = 0; i < 9; ++i) text += "<b> lantern ";
    field->Set("");
    Tap({0, -80});
    EXPECT_TRUE(field->IsFocused()) << "an empty page can be touched everywhere";
    field->Write(std::string(90, 'x')); // one long word, like a web address
    Tap({0, 90});
    input.Type("#");
    Frame();
    EXPECT_EQ(field->Text().find('#'), 0u) << "the cursor was put into the first of the wrapped lines";
    field->Set("");
    field->Write("a\r\n\tb\x1B" + text);
    EXPECT_EQ(field->Text(), "a\n b" + text);
    const Vec2 size = view->content->Size();
    EXPECT_EQ(size.x, 300);
    EXPECT_GT(size.y, 200);
    EXPECT_GT(view->Offset().y, 0) << "scrolled to the end, where the cursor is";

    const auto press = [&](Key key) { input.PressKey(key), Frame(), input.ReleaseKey(key), Frame(); };
    for (int i = 0; i < 12; ++i) press(Key::Up);
    EXPECT_EQ(view->Offset().y, 0);
    press(Key::Down);
    press(Key::Down);
    input.Type("#");
    Frame();
    const std::size_t place = field->Text().find('#');
    EXPECT_GT(place, 10u) << "the keys move by wrapped lines, not by paragraphs";
    EXPECT_LT(place, 50u);
}

TEST_F(Screen, TextFieldsKeepTheOrderOfSeveralKeysInOneFrame) {
    auto* name = Put<TextField>(canvas, {}, {300, 50});
    auto* view = Put<ScrollView>(canvas, {0, -200}, {300, 200});
    auto* letter = Put<LongTextField>(*view->object, {}, {300, 20});
    letter->view = view;
    letter->label = letter->object->Add<Label>();
    view->content = letter->object->Get<RectArea>();
    const auto write = [&](Vec2 field) {
        Tap(field);
        input.Type("abc");
        for (const Key key : {Key::Backspace, Key::Backspace}) input.PressKey(key), input.ReleaseKey(key);
        input.Type("de");
        for (int i = 0; i < 5; ++i) Frame();
    };
    write({0, 0});
    EXPECT_EQ(name->text, "ade");
    write({0, -200});
    EXPECT_EQ(letter->Text(), "ade");
    input.PressKey(Key::Enter);
    input.Type("f");
    Frame();
    EXPECT_EQ(letter->Text(), "ade\nf");
}

TEST_F(Screen, TextFieldsTakeWhatIsTyped) {
    auto* field = Put<TextField>(canvas, {}, {300, 50});
    field->label = Put<Label>(*field->object, {}, {300, 50});
    field->maxLetters = 5;
    Counter changed(field->onChanged), submitted(field->onSubmit);
    input.Type("lost");
    Frame();
    Tap({0, 0});
    EXPECT_TRUE(input.isTextWanted);
    input.Type("Việt\n");
    Frame();
    input.PressKey(Key::Backspace);
    Frame();
    EXPECT_EQ(field->text, "Việ");
    input.Type("xyz");
    Frame();
    EXPECT_EQ(field->text, "Việxy");
    input.Type("z"); // has no effect: the field is full
    Frame();
    EXPECT_EQ(changed.count, 3);
    input.PressKey(Key::Enter);
    Frame();
    EXPECT_EQ(submitted.count, 1);
    EXPECT_FALSE(input.isTextWanted);
    EXPECT_EQ(field->label->text, field->text);
}
