#include "game/progression/achievements/mode_locker.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "game/ui/widgets/button_controller.h"
#include "game/ui/widgets/something_went_wrong.h"
#include "tests/game/progression/achievements/played.h"

namespace turnsong {

class ModeLockers : public PlayedTest {
protected:
    // Adds the button of a mode, as the hub has it, and presses it once.
    void PressWay() {
        Object& root = The<Game>().root;
        Object& panel = *root.AddNew("warning");
        warning = panel.Add<SomethingWentWrong>();
        warning->txtContent = panel.Add<Label>();
        warning->Hide();
        Object& way = *root.AddNew("way");
        Object& sign = *way.AddNew("new");
        sign.SetActive(false);
        mark = sign.Add<OneTimeClick>();
        picture = way.Add<Image>();
        Button& button = *way.Add<Button>();
        button.onClick.Add(&way, [this] { ++opened; });
        auto* locker = way.Add<ChallengeModeLocker>();
        locker->modeWarning = warning;
        locker->newMark = mark;
        The<Game>().Frame(0.1);
        wasNew = sign.IsActive();
        button.Click();
    }

    Ref<SomethingWentWrong> warning;
    Ref<Image> picture;
    Ref<OneTimeClick> mark;
    bool wasNew = false;
    int opened = 0;
};

TEST_F(ModeLockers, ExplainWhichWeekUnlocksTheMode) {
    GameConfig::CHALLENGE_UNLOCK_WEEK = 1;
    Start().UnlockToWeek(1);
    PressWay();
    EXPECT_EQ(opened, 0);
    EXPECT_FALSE(wasNew);
    EXPECT_TRUE(warning->object->IsActive());
    EXPECT_TRUE(warning->txtContent->text.starts_with("Clear singer of b1 in STORY MODE to unlock.\n------"));
    EXPECT_LT(picture->color.r, 1);

    // If the required week can't be cleared, the last one that can is enough.
    GameConfig::CHALLENGE_UNLOCK_WEEK = 9;
    for (const char* song : {"c1", "c2"}) TheLevel().GetSong(song)->isFreePlayOnly = true;
    for (const GameMode listed : {GameMode::CharacterTest, GameMode::FreePlay}) {
        TheLevel().SetGameMode(listed);
        EXPECT_EQ(UnlockableMode::Of(GameMode::Challenge).UnlockWeek(), 1) << "whichever mode's songs are listed now";
    }

    TheLevel().UnlockToWeek(2);
    PressWay();
    EXPECT_EQ(opened, 1);
    EXPECT_FALSE(warning->object->IsActive());
    EXPECT_EQ(picture->color.r, 1);
    EXPECT_TRUE(wasNew);
    PressWay();
    EXPECT_FALSE(wasNew) << "it has been opened before";
}

}
