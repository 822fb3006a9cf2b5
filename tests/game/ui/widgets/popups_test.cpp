#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(CommonPopup, RunsTheActionOfTheChosenAnswer) {
    Stage stage;
    std::string chosen;
    const auto choose = [&](const char* what) { return Callback<>(ForEver(), [&chosen, what] { chosen += what; }); };
    CommonPopup::ins->Show("Leave?", "The song will be over.", {{"Yes", choose("y")}, {"No", choose("n")}}, false);
    stage.Frame();
    EXPECT_EQ(stage.Find<Label>("title")->text, "Leave?");
    stage.Tap("button 1"); // ignored: it may be the second tap of a double tap on something that the dialog now covers
    EXPECT_EQ(chosen, "");
    stage.Run(0.3);
    stage.Tap("button 2");
    stage.Tap("button 1");
    EXPECT_EQ(chosen, "ny") << "the dialog stays until an answer hides it";
    stage.Tap({0.5f, 0.02f});
    EXPECT_TRUE(stage.Has<Label>("title")) << "a touch outside doesn't answer the question";

    CommonPopup::ins->Show("Saved", "", {}, true);
    EXPECT_FALSE(stage.Has<Button>("button 1")) << "no answers are left of the last question";
    stage.Run(0.3);
    CommonPopup::ins->OnClickButton(0);
    EXPECT_EQ(chosen, "ny");
    stage.Tap({0.5f, 0.02f});
    EXPECT_FALSE(stage.Has<Label>("title"));

    CommonPopup::ins->ShowWithIcon("", "No network", CommonPopup::ins->iconNoWifi, {}, true);
    EXPECT_TRUE(CommonPopup::ins->icon->object->IsActive());
    CommonPopup::ins->Show("Error", "", "OK", choose("o"));
    EXPECT_FALSE(CommonPopup::ins->icon->object->IsActive()) << "the icon belonged to another message";
    stage.Run(0.3);
    stage.Tap("button 1");
    EXPECT_EQ(chosen, "nyo");
    EXPECT_FALSE(stage.Has<Label>("title"));
}

TEST(ToastManager, NoticesRiseIndependentlyAndAreReused) {
    Stage stage;
    int ended = 0;
    const auto show = [&](const char* text) { ToastManager::Instance().showToast(text, {ForEver(), [&] { ++ended; }}); };
    show("one");
    show("two");
    stage.Run(1);
    show("three");
    EXPECT_EQ(stage.game.FindAll<Toast>().size(), 3u);
    EXPECT_EQ(stage.game.FindAll<Toast>().back()->object->GetBelow<Label>()->text, "three") << "the newest lies on top";
    stage.Run(1.6);
    EXPECT_EQ(ended, 2);
    show("four");
    stage.Run(3);
    EXPECT_EQ(ended, 4);
    EXPECT_EQ(stage.game.FindAll<Toast>(true).size(), 3u);
    EXPECT_FALSE(stage.Has<Toast>());
}

TEST(ToastManager, NoticesThatWaitedForASongAreReadOneAfterTheOther) {
    Stage stage;
    const auto read = [&] {
        std::string texts;
        for (Toast* toast : stage.game.FindAll<Toast>()) texts += toast->object->GetBelow<Label>()->text;
        return texts;
    };
    ToastManager::areNotesFalling = true;
    for (const char* text : {"one", "two"}) ToastManager::Instance().showToast(text);
    stage.Run(1);
    EXPECT_EQ(read(), "");
    ToastManager::areNotesFalling = false;
    stage.clock.scale = 0; // during a pause
    stage.Run(1);
    EXPECT_EQ(read(), "one");
    stage.Run(2);
    EXPECT_EQ(read(), "two");
    ToastManager::Instance().showToast("now");
    EXPECT_EQ(read(), "twonow") << "new notices don't wait";
    stage.Run(3);
    EXPECT_EQ(read(), "");
}

// Notices are copies of one template, and all dialogs share their labels. None may show the text of another.
TEST(ToastManager, EachOfSeveralMessagesHasItsOwnText) {
    Stage stage;
    GameConfig::Reset();
    Language::SetCurrent(int(std::ranges::find(GameConfig::LANGUAGES_CODE, "de") - GameConfig::LANGUAGES_CODE.begin()));
    for (const char* text : {"Yes", "No"}) ToastManager::Instance().showToast(Translate(text));
    CommonPopup::ins->Show("", "first", "OK", nullptr);
    CommonPopup::ins->Ask("", "second", nullptr);
    stage.Run(0.5);
    std::string said;
    for (Toast* toast : stage.game.FindAll<Toast>()) said += toast->object->GetBelow<Label>()->text + " ";
    EXPECT_EQ(said, "Ja Nein ");
    EXPECT_EQ(stage.Find<Label>("message")->text, "second");
    EXPECT_EQ(stage.Find<Label>("button 1/label")->text, "Ja");
    Language::SetCurrent(0);
}

TEST(ToastManager, ALongNoticeHasLettersOfTheUsualSize) {
    Stage stage;
    std::string text;
    for (int i = 0; i < 20; ++i) text += "many words ";
    ToastManager::Instance().showToast(text);
    stage.Frame();
    const Label& label = *stage.Find<Toast>()->object->GetBelow<Label>();
    EXPECT_GE(label.LocalBounds().Size().y, label.PreferredSize().y);
    EXPECT_GT(label.PreferredSize().y, 100);
}

TEST(ToastManager, ANoticeCanBeFollowedByAnother) {
    Stage stage;
    std::string told;
    const std::string next = "a notice that follows another one";
    ToastManager::Instance().showToast("one", {ForEver(), [&told, next] {
                                                   ToastManager::Instance().showToast(next);
                                                   told = next;
                                               }});
    stage.Run(3);
    EXPECT_EQ(told, next);
    EXPECT_EQ(stage.Find<Toast>()->object->GetBelow<Label>()->text, next);
}

}
