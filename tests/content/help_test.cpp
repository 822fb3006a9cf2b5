// The page "Support": moves the player's progress through the cloud, and sends messages to the developers.
#include "engine/device/device.h"
#include "engine/ui/long_text_field.h"
#include "engine/ui/scroll.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/saved_week.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/game_mode_leaderboards.h"
#include "game/progression/record/player_pp_system.h"
#include "game/screens/help/request_panel.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/playthrough/playthrough.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

using Store = PlayerDataStore;

struct Player : Playthrough {
    explicit Player(const std::filesystem::path& data) : Playthrough({.data = data}) {
        Open("ModeSelect5");
        OpenHelp();
    }
    void OpenHelp() {
        for (float at = 0; at < 1 && FindOnScreen(game, "support")->y < 100; at += 0.1f) {
            Find<ScrollView>("ways")->SetPosition({0, at});
            Frame();
        }
        Touch("support");
    }
    void Touch(const char* part) { Playthrough::Touch(part, 0.7); }
    void Write(const char* field, const std::string& text) {
        Touch(field);
        app.input.Type(text);
        Frame();
    }
    bool IsTold(const std::string& text) {
        return RunUntil([&] {
            for (const Label* label : game.FindAll<Label>())
                if (label->text == text && label->object->GetAbove<Toast>()) return true;
            return false;
        });
    }
};

class Help : public testing::Test {
protected:
    TemporaryFolder folder;
    std::unique_ptr<HomeServer> server = std::make_unique<HomeServer>(folder / "home.db");
};

}

TEST_F(Help, TakesAPlayersProgressToAnotherDevice) {
    for (const char* device : {"a", "b"}) server->ConfigurePlayer(folder / device);
    std::string id;
    {
        Player player(folder / "a");
        Store::SetCoins(500);
        PlayerPPSystem::UpdateBestPP("quarter", 90);
        Store::SetSongUnlocked(GameMode::FreePlay, "quarter", 1);
        Store::SetNoteColor("default-note_2", {0.25f, 0.5f, 1, 1});
        TheLevel().UnlockToWeek(1);
        TheLevel().StartGame(GameMode::StoryMode, "slowboat", false);
        SavedWeek::Save();
        EXPECT_TRUE(SavedWeek::Find());
        player.Touch("column/list/rows/move");
        player.Touch("dialog/copy");
        id = player.app.device.ClipboardText();
        EXPECT_EQ(player.Find<Label>("id/words")->text, id);
        player.Touch("dialog/move");
        player.Touch("dialog/button 1"); // confirms that the id was copied
        EXPECT_TRUE(player.IsTold("Done"));
        player.Run(1);
        EXPECT_EQ(Store::GetCoins(), 100);
        EXPECT_TRUE(TheLevel().IsWeekUnlocked(GameMode::StoryMode, 0));
        EXPECT_FALSE(TheLevel().IsWeekUnlocked(GameMode::StoryMode, 1));
        TheLevel().currentWeek = 1;
        EXPECT_FALSE(SavedWeek::Find()) << "points of the moved progress shouldn't stay here";
        player.app.device.Copy(""); // on many desktops the clipboard is empty at first
        player.OpenHelp();
        player.Touch("bring back");
        player.Touch("dialog/paste");
        EXPECT_EQ(player.Find<TextField>("dialog/id")->text, id)
            << "the device still knows the id of the progress that was moved from it";
        player.ExpectNoErrors();
    }
    Player player(folder / "b");
    PlayerPPSystem::UpdateBestPP("sideways", 60);
    player.app.device.Copy(id);
    player.Touch("bring back");
    EXPECT_FALSE(player.Find<Button>("dialog/return")->isInteractable) << "there is no id yet";
    player.Touch("dialog/paste");
    player.Touch("dialog/return");
    EXPECT_TRUE(player.IsTold("Your progress is back!"));
    player.Run(1);
    EXPECT_EQ(Store::GetCoins(), 500);
    EXPECT_TRUE(TheLevel().IsWeekUnlocked(GameMode::StoryMode, 1));
    EXPECT_EQ(Store::GetNoteColor("default-note_2").g, 0.5f);
    EXPECT_EQ(PlayerPPSystem::CalculateTotalPP(), 90 + 57) << "points that were won on this device are added";

    server = nullptr;
    player.OpenHelp();
    player.Touch("column/list/rows/move");
    player.Touch("dialog/move");
    player.Touch("dialog/button 1");
    EXPECT_TRUE(player.IsTold("That didn't work. Nothing is lost."));
    EXPECT_EQ(Store::GetCoins(), 500);
    EXPECT_TRUE(player.Find<Button>("dialog/move")->isInteractable);
}

TEST_F(Help, AWeekThatWasMovedToTheCloudIsNotAnnounced) {
    server->ConfigurePlayer(folder / "a");
    Player player(folder / "a");
    TheLevel().RememberUnlockedWeek(GameMode::StoryMode, 1);
    TheLevel().UnlockToWeek(1);
    player.Touch("column/list/rows/move");
    player.Touch("dialog/move");
    player.Touch("dialog/button 1");
    EXPECT_TRUE(player.IsTold("Done"));
    player.Run(4); // until the message is gone
    player.Touch("story");
    EXPECT_FALSE(player.Has<Toast>()) << "the new week is locked again";
}

TEST_F(Help, PostsTheScoresOfRestoredProgress) {
    server->ConfigurePlayer(folder / "a");
    server->web.Serve("/clientData/restore",
                      {.body = R"({"backupDatas": [{"data": "Mai", "key": "PlayerNameKey", "typeCode": 18}]})"});
    Player player(folder / "a");
    PlayerPPSystem::UpdateBestPP("sideways", 60);
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "sideways", 700);
    Store::SetHighScoreIfHigher(GameMode::StoryMode, "mode-story", 900);
    GameModeLeaderboard::PostedScore.Set("StoryMode", 900);
    player.app.device.Copy("his id");
    player.Touch("bring back");
    player.Touch("dialog/paste");
    player.Touch("dialog/return");
    const auto posted = [&] {
        return server->database.Run("SELECT value FROM places WHERE userKey LIKE '%Mai%' ORDER BY value").dump();
    };
    player.RunUntil([&] { return posted() == R"([{"value":60.0},{"value":700.0},{"value":900.0}])"; });
    EXPECT_EQ(posted(), R"([{"value":60.0},{"value":700.0},{"value":900.0}])");
}

TEST_F(Help, OpensOnePanelForSeveralTouchesAtOnce) {
    server->ConfigurePlayer(folder / "a");
    Player player(folder / "a");
    int finger = 1;
    for (const char* way : {"write", "bring back", "rows/move"})
        player.app.input.Press(finger++, *FindOnScreen(player.game, way));
    player.Frame();
    while (--finger > 0) player.Release(finger);
    player.Run(2);
    EXPECT_EQ(player.game.FindAll<RequestPanel>().size(), 1u);
    for (int i = 0; i < 2; ++i) { // closes the panel, then the page
        player.app.input.PressKey(Key::Back);
        player.Run(0.1);
        player.app.input.ReleaseKey(Key::Back);
        player.Run(0.1);
    }
    EXPECT_TRUE(player.Has<Button>("settings"));
}

TEST_F(Help, KeepsThePanelOpenUntilTheServerAnswers) {
    server->ConfigurePlayer(folder / "a");
    server->web.Serve("/clientData/backup", {.body = R"({"success": true})", .delay = 0.5f});
    Player player(folder / "a");
    player.Touch("column/list/rows/move");
    const std::size_t before = server->web.Requests().size();
    player.Touch("dialog/move");
    player.Tap("dialog/button 1", 0);
    player.Tap("dialog/move", 0);
    player.Tap("dialog/back", 0);
    player.app.input.PressKey(Key::Back);
    player.Frame();
    EXPECT_TRUE(player.Has<Button>("dialog/move"));
    EXPECT_TRUE(player.IsTold("Done"));
    EXPECT_EQ(server->web.Requests().size(), before + 1);
}

TEST_F(Help, SendsAMessageToTheDevelopers) {
    server->ConfigurePlayer(folder / "a");
    Player player(folder / "a");
    player.Touch("write");
    player.Run(1);
    player.Write("dialog/address", "mai@home");
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("Please enter a valid email address."));
    player.Write("dialog/address", ".org");
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("Please write something first."));
    EXPECT_TRUE(server->database.Run("SELECT * FROM messages").empty());

    player.Write("paper/view/text", std::string(2001, 'x'));
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("Your message is too long. There's room for 2,000 characters."));
    player.Find<LongTextField>()->Set("Let Pell fly!");
    player.Touch("tools/kind");
    player.Touch("kinds/one(Clone)");
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("Success!"));
    const Json kept = server->database.Run("SELECT type, email, content FROM messages");
    EXPECT_EQ(kept, Json::parse(R"([{"type": 0, "email": "mai@home.org", "content": "Let Pell fly!"}])"));
}

TEST_F(Help, KeepsAMessageThatTheServerRefuses) {
    server->ConfigurePlayer(folder / "a");
    server->web.Serve("/supporter/feedback", {.body = R"({"success": false})"});
    Player player(folder / "a");
    player.Touch("write");
    player.Run(1);
    player.Write("dialog/address", "mai@home.org");
    player.Write("paper/view/text", "Let Pell fly!");
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("Your message couldn't be sent. Please try again."));
    EXPECT_EQ(player.Find<LongTextField>()->Text(), "Let Pell fly!");
}

TEST_F(Help, SubscribesToNewsAndUnsubscribes) {
    server->ConfigurePlayer(folder / "a");
    Player player(folder / "a");
    const auto open = [&] {
        player.Open("ModeSelect5");
        player.OpenHelp();
        player.Touch("news");
        player.Run(1);
    };
    open();
    player.Write("dialog/address", "mai@home.org");
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("Success!"));
    open();
    EXPECT_EQ(player.Find<TextField>("dialog/address")->text, "mai@home.org");
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("We already have this email address."));
    player.Find<TextField>("dialog/address")->Set("MAI@home.org");
    player.Touch("dialog/send");
    EXPECT_TRUE(player.IsTold("Success!"));
    EXPECT_EQ(server->database.Run("SELECT email FROM followers")[0]["email"], "MAI@home.org");
    open();
    player.Touch("dialog/end");
    EXPECT_TRUE(player.IsTold("Success!"));
    EXPECT_TRUE(server->database.Run("SELECT * FROM followers").empty());
}

}
