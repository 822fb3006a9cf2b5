#include "game/core/debug_log.h"
#include "game/core/game_clock.h"
#include "game/core/game_static.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

using PlayerData = NewPlayer;
using Store = PlayerDataStore;

struct SomeSong {
    enum class Unlock { ALL, BY_ADS, BY_COIN, BY_EVENT } unlockType;
    std::string id;
};

TEST_F(PlayerData, BeginsWithItsDefaults) {
    EXPECT_EQ(Store::GetCoins(), 100);
    EXPECT_EQ(Store::GetNoteColor("skin"), Color());
    EXPECT_EQ(Store::GetCurrentGunId(), "gun-1");
    EXPECT_FALSE(Store::IsSongFavorite(GameMode::FreePlay, "a"));
    EXPECT_TRUE(Store::IsSongOptionUnlocked(GameMode::FreePlay, "a"));
    EXPECT_EQ(Store::GetLastLoginDate(), Date());
    EXPECT_TRUE(settings.Keys().empty()) << "reading writes nothing";
}

TEST_F(PlayerData, HonoursHighScoresUnderTheirOldKeys) {
    settings.SetInt("high_score_s1", 500);
    settings.SetInt("high_score_FreePlay_s1", 300);
    EXPECT_EQ(Store::GetHighScore(GameMode::FreePlay, "s1"), 500);
    EXPECT_FALSE(Store::SetHighScoreIfHigher(GameMode::FreePlay, "s1", 500));
    EXPECT_EQ(settings.GetInt("high_score_FreePlay_s1"), 300);
    EXPECT_TRUE(Store::SetHighScoreIfHigher(GameMode::FreePlay, "s1", 600));
    EXPECT_EQ(settings.GetInt("high_score_FreePlay_s1"), 600);
    EXPECT_EQ(settings.GetInt("high_score_s1"), 500);
}

TEST_F(PlayerData, HonoursUnlocksUnderTheirOldKeys) {
    const std::pair<GameMode, const char*> oldKeys[] = {{GameMode::PlinkaroFreePlay, "unlock_song_-2zorbels"},
                                                        {GameMode::FreePlayShottingGame, "unlock_song_shotting-s"},
                                                        {GameMode::CharacterTest, "unlock_song_ctest--s"},
                                                        {GameMode::TwoZorbel, "unlock_song_s-2zorbel"},
                                                        {GameMode::StoryModeNoteUp, "unlock_song_s"}};
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 1;
    for (const auto& [mode, key] : oldKeys) {
        settings.DeleteAll();
        EXPECT_FALSE(Store::IsSongIdUnlocked(mode, "s")) << key;
        settings.SetInt(key, 1);
        EXPECT_TRUE(Store::IsSongIdUnlocked(mode, "s")) << key;
    }
    EXPECT_EQ(Store::GetLegacyHighScoreKey(GameMode::TwoZorbel, "s"), "-2zorbels") << "unlike the song's own key";
}

TEST_F(PlayerData, SharesOpenSongsFavouritesAndScoresBetweenFreePlayAndPractice) {
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 1;
    Store::SetSongUnlocked(GameMode::FreePlay, "s", 1);
    Store::SetSongFavorite(GameMode::PracticeFreePlay, "s", true);
    Store::SetHighScoreIfHigher(GameMode::FreePlay, "s", 7);
    EXPECT_TRUE(Store::IsSongIdUnlocked(GameMode::PracticeFreePlay, "s"));
    EXPECT_TRUE(Store::IsSongFavorite(GameMode::FreePlay, "s"));
    EXPECT_EQ(Store::GetHighScore(GameMode::PracticeFreePlay, "s"), 7);
    EXPECT_FALSE(Store::IsSongIdUnlocked(GameMode::TwoZorbel, "s"));
}

TEST_F(PlayerData, OpensSongsThatCostAnAdWhileAdsAreOff) {
    using Unlock = SomeSong::Unlock;
    EXPECT_TRUE(Store::IsSongUnlocked(GameMode::FreePlay, SomeSong{Unlock::BY_ADS, "s"}));
    EXPECT_FALSE(Store::IsSongUnlocked(GameMode::FreePlay, SomeSong{Unlock::BY_COIN, "s"}));
    Store::SetSongUnlocked(GameMode::FreePlay, "s", 1);
    EXPECT_TRUE(Store::IsSongUnlocked(GameMode::FreePlay, SomeSong{Unlock::BY_COIN, "s"}));
    EXPECT_FALSE(Store::IsSongUnlocked(GameMode::StoryMode, SomeSong{Unlock::BY_COIN, "s"}));
}

TEST_F(PlayerData, ListsWhatABackupKeeps) {
    Store::SetSongUnlocked(GameMode::TwoZorbel, "c", 1);
    Store::SetWeekUnlocked(GameMode::StoryMode, "w2", 1);
    const auto entries = Store::GetBackupData();
    EXPECT_TRUE(entries.back().IsEmpty()) << "the coins were never stored";
    EXPECT_EQ(Store::GetCoins(), 100);

    std::vector<std::string> stored;
    for (const BackupData& entry : entries)
        if (!entry.IsEmpty()) stored.push_back(entry.key + "=" + entry.data);
    EXPECT_EQ(stored, (std::vector<std::string>{"WeekUnlock-w2-StoryMode=1", "unlock_song_TwoZorbel_c=1"}));
}

TEST_F(PlayerData, RestoresAllThatABackupKeeps) {
    Store::SetSongUnlocked(GameMode::FreePlay, "a", 1);
    Store::SetHighScoreIfHigher(GameMode::Food, "b", 7);
    Store::SetWeekUnlocked(GameMode::StoryMode, "w1", 1);
    Store::SetWeekCompleted(GameMode::StoryModeNoteUp, "w2", 1);
    Store::SetCoins(3);
    const auto keys = settings.Keys();
    const auto entries = Store::GetBackupData();
    settings.DeleteAll();
    for (const BackupData& entry : entries) entry.Restore();
    EXPECT_EQ(settings.Keys(), keys);
}

TEST_F(PlayerData, ReadsInvalidDatesAsNever) {
    Store::SetLastLoginDate(GameClock::Now());
    EXPECT_EQ(Store::GetLastLoginDate(), *ReadDate("2026-12-25T00:00:00Z"));
    for (const char* broken : {"25.12.2026", "9999-12-31T00:00:00Z"}) {
        settings.SetText("last-time-login", broken);
        EXPECT_EQ(Store::GetLastLoginDate(), Date()) << broken;
    }
    Store::SetLastTimeOutGame(Date());
    EXPECT_EQ(settings.GetText("last_time_out_game", "none"), "");
}

TEST_F(PlayerData, MovesTheClockInDebugModeOnly) {
    const Date now = clock.LocalNow(), target = now - std::chrono::hours(72);
    GameClock::SetDebugTime(now + std::chrono::hours(1));
    GameClock::SetDebugTime(target);
    EXPECT_EQ(GameClock::Now(), now);
    Store::IsDebugMode = true;
    EXPECT_EQ(GameClock::Now(), target) << "only the last one counts";
    PassHours(1);
    EXPECT_EQ(GameClock::Now(), target + std::chrono::hours(1));
    for (const char* broken : {"soon", "9223372036854775807", ""}) {
        settings.SetText("debug-offset-time", broken);
        EXPECT_EQ(GameClock::Now(), clock.LocalNow()) << broken;
    }
}

TEST_F(PlayerData, NoticesANewAppVersionOnce) {
    EXPECT_FALSE(Store::CheckAndStoreAppVersion());
    EXPECT_TRUE(Store::CheckAndStoreAppVersion());
    device.version = "2.0.0";
    EXPECT_FALSE(Store::CheckAndStoreAppVersion());
}

TEST_F(PlayerData, RemembersTheLastUnlockedSongs) {
    for (const char* id : {"a", "b", "c"}) GameStatic::setLastSongsUnlock(id);
    EXPECT_EQ(settings.GetText("last_songs_unlock"), "b,c");
    GameStatic::addSongExtra("x");
    GameStatic::addSongExtra("y");
    EXPECT_EQ(settings.GetText("list_song_extra_id"), "x,y");
}

TEST_F(PlayerData, FindsTheNextPreviousAndLockedSongs) {
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 1;
    EXPECT_EQ(GameStatic::getNextSong("a"), "b");
    EXPECT_EQ(GameStatic::getNextSong("c"), "");
    EXPECT_EQ(GameStatic::getPreviousSong("a"), "");
    Store::SetSongUnlocked(GameMode::FreePlay, "a", 1);
    Store::SetSongUnlocked(GameMode::FreePlay, "b", 1);
    EXPECT_EQ(GameStatic::getFirstSongLock(GameMode::FreePlay), 1);
    EXPECT_EQ(GameStatic::getListSongLocked(GameMode::FreePlay), std::vector<std::string>{"c"});
    EXPECT_EQ(GameStatic::getListSongIDToUnlock(GameMode::StoryMode, "a", 1), std::vector<std::string>{"b"});
}

TEST_F(PlayerData, NeverLosesAPurchaseToABrokenLog) {
    GameStatic::logBuyCoin({"small", 50, 150, "t1"});
    EXPECT_EQ(settings.GetText("log_buy_coin_data"),
              R"([{"pack_id":"small","coin_add":50,"player_coin":150,"transaction_id":"t1"}])");
    for (const char* broken : {"[{\"pack_id\":", "{}", "[1]"}) {
        settings.SetText("log_buy_coin_data", broken);
        GameStatic::logBuyCoin({"large", 500, 650, "t2"});
        ASSERT_EQ(GameStatic::getLogBuyCoinData().size(), 1u) << broken;
        EXPECT_EQ(GameStatic::getLogBuyCoinData()[0].transaction_id, "t2");
        EXPECT_TRUE(settings.GetText("log_buy_coin_data_unreadable").ends_with(broken));
    }
    EXPECT_TRUE(settings.GetText("log_buy_coin_data_unreadable").starts_with("[{"))
        << "the first broken log is kept, too";
}

TEST_F(PlayerData, CoinsStopAtTheLargestNumber) {
    const int most = std::numeric_limits<int>::max();
    Store::SetCoins(most - 5);
    Store::AddCoins(10);
    EXPECT_EQ(Store::GetCoins(), most);
    Store::SpendCoins(10);
    EXPECT_EQ(Store::GetCoins(), most - 10);
}

TEST_F(PlayerData, OpensTheStoreOnlyWhereThereIsOne) {
    GameStatic::openStore();
    EXPECT_TRUE(device.openedLinks.empty());
    GameConfig::STORE_URL = "https://store.example";
    GameStatic::openStore();
    EXPECT_EQ(device.openedLinks,
              std::vector<std::string>{"https://store.example/store/apps/details?id=" + device.packageId});
}

TEST_F(PlayerData, DebugMessagesAreLoggedInDebugModeOnly) {
    DebugLog::Log("{} coins", 3);
    EXPECT_TRUE(log.lines.empty());
    Store::IsDebugMode = true;
    DebugLog::LogWarning("{} coins", 3);
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_EQ(log.lines[0].text, "[DEBUG] 3 coins");
    EXPECT_EQ(log.lines[0].level, Log::Warning);
}

}
