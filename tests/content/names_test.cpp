// Names of songs, singers and weeks are shown in the chosen language, and a search finds them by these names.
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/songs/list_song_controller.h"
#include "game/flow/songs/song_ui.h"
#include "game/gameplay/run/game_controller.h"
#include "game/screens/browser/free_play_tab_header_controller.h"
#include "game/screens/browser/week_progression_item.h"
#include "game/screens/help/submit_panels.h"
#include "game/screens/home/setting_screen.h"
#include "game/start/start.h"
#include "game/ui/localisation/text_translator.h"
#include "tests/support/playthrough/playthrough.h"
#include <gtest/gtest.h>
#include <set>

namespace turnsong {

static std::set<std::string> NamesOnScreen(Playthrough& player) {
    std::set<std::string> names;
    for (const auto* song : player.game.FindAll<SongUI>())
        names.insert({song->songNameTxt->text, song->singerTxt->text});
    for (const auto* tab : player.game.FindAll<FreePlayTabHeader>())
        if (tab->tab == MOD_SONGS) names.insert(tab->text->text);
    for (const auto* week : player.game.FindAll<WeekProgressionItem>()) names.insert(week->weekName->text);
    if (player.Has<Label>("sign/board/title")) names.insert(player.Find<Label>("sign/board/title")->text);
    return names;
}

TEST(Names, FollowTheLanguageAndAreFoundInIt) {
    Playthrough player;
    LevelController::UnlockToWeek(1);
    player.Open("ModeSelect5");
    for (std::size_t i = 0; i < GameConfig::LANGUAGES_CODE.size(); ++i) {
        player.Touch("menu/screen/column/settings", 0.5);
        player.Find<SettingScreen>()->OnNextLanguageIndex();
        player.Touch("Settings/screen/column/back", 0.5);
        SCOPED_TRACE(GameConfig::LANGUAGES_CODE[std::size_t(Language::Current())]);
        for (const char* page : {"free play", "story"}) {
            player.Touch(page, 0.5);
            for (const auto* tab : player.game.FindAll<FreePlayTabHeader>())
                EXPECT_GE(tab->text->LocalBounds().Size().x, tab->text->PreferredSize().x) << tab->text->text;
            const std::set<std::string> names = NamesOnScreen(player);
            EXPECT_TRUE(names.contains(Translate("Marl")) && names.contains(Translate("Tolliver"))) << page;
            EXPECT_EQ(names.contains(Translate("Up to the Lamp")), page == std::string("story"));
            TextField& search = *player.Find<TextField>("search");
            for (const std::string& name : names) {
                search.Set(name);
                player.Frame();
                EXPECT_FALSE(player.Has<Label>("nothing/words")) << name << " on the page " << page;
            }
            search.Set("");
            player.Touch("screen/column/back", 0.5);
        }
    }
}

TEST(Names, FollowTheLanguageOnTheSingersOfSolo) {
    Playthrough player;
    player.Open("ModeSelect5");
    const auto open = [&] {
        ModeSelectController::ins->OpenSubScreen("CharacterTest");
        player.Run(0.5);
        return player.Find<Label>("marl/name")->text;
    };
    EXPECT_EQ(open(), "Marl");
    ModeSelectController::ins->GoBack();
    player.Run(0.5);
    player.Touch("menu/screen/column/settings", 0.5);
    while (GameConfig::LANGUAGES_CODE[std::size_t(Language::Current())] != "ja")
        player.Find<SettingScreen>()->OnNextLanguageIndex();
    player.Touch("Settings/screen/column/back", 0.5);
    EXPECT_EQ(open(), "マール");
}

TEST(Names, FollowTheLanguageInASongThatIsPaused) {
    Playthrough player;
    OpenSong(player.app, "slowboat", DifficultMode::normal, GameMode::PracticeFreePlay);
    ASSERT_TRUE(player.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
    player.Touch("hud/pause", 0.5);
    player.Touch("options", 0.5);
    while (Language::CurrentCode() != "de") player.Find<SettingScreen>()->OnNextLanguageIndex();
    player.Touch("screen/column/back", 0.5);
    player.Touch("dialog/resume", 0.5);
    // In practice mode, hits don't update this label, so it has to change with the language.
    EXPECT_TRUE(player.Find<Label>("hud/info")->text.starts_with("ÜBUNG"));
}

TEST(Names, OfMessageKindsAreTranslated) {
    Playthrough player;
    player.Open("ModeSelect5");
    const auto kind = [&] {
        ModeSelectController::ins->ShowPage("Help");
        player.Run(0.5);
        player.Touch("write", 2);
        return player.Find<Label>("kind/chosen")->text;
    };
    EXPECT_EQ(kind(), "Something else");
    player.Find<SubmitFeedbackUI>()->Hide();
    ModeSelectController::ins->GoBack();
    Language::SetCurrent(int(std::ranges::find(GameConfig::LANGUAGES_CODE, "de") - GameConfig::LANGUAGES_CODE.begin()));
    EXPECT_EQ(kind(), "Etwas anderes");
}

}
