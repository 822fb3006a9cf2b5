#include "game/catalogue/level_controller.h"
#include "game/core/debug_console.h"
#include "game/core/game_clock.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/wardrobe.h"
#include "game/debug/debug_list.h"
#include "game/flow/player_info.h"
#include "game/gameplay/run/game_controller.h"
#include "tests/support/player/player_in_game.h"
#include "tests/support/song/song_run.h"

namespace turnsong {

class DebugCommands : public PlayerInGame {
protected:
    DebugCommands() {
        catalogue.weeksInfo.resize(4);
        for (int week = 0; week < 4; ++week) {
            catalogue.weeksInfo[std::size_t(week)].week = week;
            catalogue.weeksInfo[std::size_t(week)].weekId = "w" + std::to_string(week);
        }
        LevelController::ins = &catalogue; // set directly: waking the component would load songs
        PlayerDataStore::IsDebugMode = true;
        Object& object = *game.root.AddNew("debug");
        tested = object.AddNew("tested");
        object.Add<DebugList>()->listTestObject = {tested, nullptr};
        game.Frame(0.1);
    }
    ~DebugCommands() override { GameController::notDie = false; }

    static bool Run(const char* line) { return DebugConsole::Instance().Run(line); }

    LevelController catalogue;
    Ref<Object> tested;
};

TEST_F(DebugCommands, OpenWeeksUpToTheOneNamed) {
    EXPECT_TRUE(Run("uw 2"));
    EXPECT_EQ(settings.GetInt("current-week-unlock"), 2);
    for (int week = 0; week < 4; ++week) {
        const std::string id = "w" + std::to_string(week);
        EXPECT_EQ(PlayerDataStore::IsWeekCompleted(GameMode::StoryMode, id), week <= 2);
        EXPECT_EQ(PlayerDataStore::IsWeekUnlocked(GameMode::StoryMode, id), week <= 2);
        EXPECT_FALSE(PlayerDataStore::IsWeekUnlocked(GameMode::StoryModeNoteUp, id));
    }
    EXPECT_TRUE(Run("un -1"));
    EXPECT_EQ(settings.GetInt("current-week-unlock_note-up"), -1);
}

TEST_F(DebugCommands, ChangeTheClockTheCoinsAndTheRun) {
    EXPECT_TRUE(Run("dct \"25/12/2027 08:30:00\""));
    EXPECT_EQ(GameClock::Now(), *ReadDate("2027-12-25T08:30:00Z"));
    EXPECT_TRUE(Run("dct 2026-12-25"));
    EXPECT_TRUE(log.Has("2026-12-25 is no time like \"25/12/2026 08:30:00\"")) << "quoted, as it has to be typed";
    EXPECT_EQ(GameClock::Now(), *ReadDate("2027-12-25T08:30:00Z"));
    EXPECT_TRUE(Run("drt"));
    EXPECT_EQ(GameClock::Now(), clock.LocalNow());

    EXPECT_TRUE(Run("dsc -5"));
    EXPECT_EQ(PlayerDataStore::GetCoins(), -5);
    EXPECT_TRUE(Run("dgpp PlayerCoin"));
    EXPECT_TRUE(log.Has("(int)PlayerCoin=-5"));
    EXPECT_TRUE(Run("kc 0"));
    EXPECT_TRUE(GameController::notDie);
    EXPECT_TRUE(Run("kc -1"));
    EXPECT_FALSE(GameController::notDie);
    EXPECT_TRUE(Run("sc"));
    EXPECT_TRUE(catalogue.isSwapCharacter);
}

TEST_F(DebugCommands, CoinsAreShownAtOnce) {
    Object& object = *game.root.AddNew("coins");
    auto* shown = object.Add<PlayerInfo>();
    shown->coinText = object.AddNew("count")->Add<Label>();
    shown->getMoreCoinButton = object.AddNew("more");
    game.Frame(0.1);
    EXPECT_TRUE(Run("dsc 1234"));
    EXPECT_EQ(shown->coinText->text, "1234");
}

TEST(NoDeath, LastsFromSongToSong) {
    GameController::notDie = true;
    {
        SongRun run({.notes = {{2, 0}}});
        run.RunTo(3);
        run.game->object->DestroyNow();
    }
    EXPECT_TRUE(std::exchange(GameController::notDie, false));
}

TEST_F(DebugCommands, PutOtherSingersOnTheStageAndTheUsualOnesBack) {
    auto singers = std::make_shared<CharacterResourceCollection>();
    for (const char* id : {"default-bf", "clove", "sprat"}) {
        singers->collection.push_back(std::make_shared<CharacterResource>());
        singers->collection.back()->id = id;
    }
    resources.Add("characters/collections/boyfriends", singers);
    std::string sung;
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(Run("dcc"));
        sung += Wardrobe::IdInUse("") + " ";
    }
    EXPECT_EQ(sung, "clove default-bf sprat default-bf ");
}

TEST_F(DebugCommands, UnlockAllSongsInFreePlay) {
    const auto song = std::make_shared<Song>();
    song->id = "a";
    catalogue.listSong = {song};
    catalogue.gameMode = GameMode::TwoZorbel;
    EXPECT_TRUE(Run("uas"));
    EXPECT_EQ(settings.Keys(), std::vector<std::string>{"unlock_song_FreePlay_a"});
}

TEST_F(DebugCommands, UnlockAllOfAFamily) {
    RegisterResourceList("GF-", [] { return std::vector<std::string>{"g1", "g2"}; });
    EXPECT_TRUE(Run("duac 1"));
    EXPECT_EQ(settings.Keys(), (std::vector<std::string>{"GF-UnlockCharacterg1", "GF-UnlockCharacterg2"}));
    EXPECT_TRUE(log.Has("Unlock all GF character"));
    const std::size_t lines = log.lines.size();
    EXPECT_TRUE(Run("duac 10"));
    EXPECT_EQ(log.lines.size(), lines);
}

TEST_F(DebugCommands, AreThereInDebugModeOnly) {
    EXPECT_TRUE(tested->IsActive());
    PlayerDataStore::IsDebugMode = false;
    EXPECT_FALSE(Run("dsc 1000"));
    EXPECT_EQ(PlayerDataStore::GetCoins(), 100);
    game.root.AddNew("next scene")->Add<DebugList>()->listTestObject = {tested};
    game.Frame(0.1);
    EXPECT_FALSE(tested->IsActive());
}

}
