#include "game/core/storage_registry.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

using Storages = NewPlayer;

static StorageRegistry& Registry() { return StorageRegistry::Instance(); }

TEST_F(Storages, BackUpTheProfileOnly) {
    Registry().GetPlayerStorage().SetPlayerName("Mai");
    eventId = "xmas";
    Registry().GetPlayerStorage().SetWeekUnlock(3);
    std::vector<std::string> keys;
    for (ApplicationStorage* storage : Registry().GetAllStorages())
        for (const BackupData& entry : storage->GetBackupData()) keys.push_back(entry.key);
    EXPECT_EQ(keys, (std::vector<std::string>{"", "xmascurrent-week-unlock", "", "PlayerNameKey"}));
    eventId = "";
    EXPECT_EQ(Registry().GetPlayerStorage().GetWeekUnlock(), 0) << "the event has a value of its own";
}

TEST_F(Storages, RestoreWhatTheyBackedUp) {
    settings.SetInt("PlayerCoin", -42);
    settings.SetFloat("NOTE-Color-R-skin", 0.1f);
    settings.SetText("GF-InUseCharacter", "mai, 2");
    const BackupData entries[] = {BackupData::Create("PlayerCoin", TypeCode::Int32),
                                  BackupData::Create("NOTE-Color-R-skin", TypeCode::Single),
                                  BackupData::Create("GF-InUseCharacter", TypeCode::String)};
    EXPECT_EQ(entries[1].data, "0.1");
    settings.DeleteAll();
    for (const BackupData& entry : entries) entry.Restore();
    EXPECT_EQ(settings.GetInt("PlayerCoin"), -42);
    EXPECT_EQ(settings.GetFloat("NOTE-Color-R-skin"), 0.1f);
    EXPECT_EQ(settings.GetText("GF-InUseCharacter"), "mai, 2");
    EXPECT_TRUE(BackupData::Create("absent", TypeCode::Int32).IsEmpty());
}

TEST_F(Storages, WriteNumbersForBackupsWithSevenDigits) {
    const std::pair<float, const char*> numbers[] = {
        {1 / 3.0f, "0.3333333"}, {25e6f, "2.5E+07"}, {1e-5f, "1E-05"}, {-2.25f, "-2.25"}, {0, "0"}};
    for (const auto& [number, text] : numbers) {
        settings.SetFloat("n", number);
        EXPECT_EQ(ApplicationStorage::GetValue("n", TypeCode::Single), text);
    }
}

TEST_F(Storages, RefuseToRestoreInvalidValuesAndUnknownKeys) {
    settings.SetInt("PlayerCoin", 7);
    const BackupData refused[] = {{"abc", "PlayerCoin", 9},         {"3.5", "PlayerCoin", 9},
                                  {"99999999999", "PlayerCoin", 9}, {"", "PlayerCoin", 9},
                                  {"5", "PlayerCoin", 18},          {"1", "remove_ads", 9},
                                  {"x", "GetBackupDataIdKey", 18},  {"nan", "NOTE-Color-R-skin", 13}};
    for (const BackupData& entry : refused) entry.Restore();
    EXPECT_EQ(settings.GetInt("PlayerCoin"), 7);
    EXPECT_EQ(settings.Keys(), std::vector<std::string>{"PlayerCoin"});
    for (const char* known :
         {"unlock_song_FreePlay_a", "WeekComplete-w-StoryMode", "OP-UnlockCharacterx", "current-week-unlock_note-up"}) {
        BackupData{"1", known, 9}.Restore();
        EXPECT_EQ(settings.GetInt(known), 1) << known;
    }
}

TEST_F(Storages, KnowTheTypeOfEachKeyInABackup) {
    const std::pair<const char*, std::optional<TypeCode>> keys[] = {{"PlayerCoin", TypeCode::Int32},
                                                                    {"NOTE-Color-R-skin_2", TypeCode::Single},
                                                                    {"InUseCharacter", TypeCode::String},
                                                                    {"BoardPlayerIdKey", TypeCode::String},
                                                                    {"device_id", {}},
                                                                    {"MovedAwayKey", {}},
                                                                    {"favorite_song_FreePlay_a", {}}};
    for (const auto& [key, kind] : keys) EXPECT_EQ(ApplicationStorage::KindInBackup(key), kind) << key;
}

TEST_F(Storages, ExpireDownloadsAfterTheirHours) {
    PlayerStorage& player = Registry().GetPlayerStorage();
    CachedAssetStorage& assets = Registry().GetCachedAssetStorage();
    EXPECT_TRUE(player.IsSongDataExpired());
    EXPECT_FALSE(player.IsSongAssetExpired("a")) << "it never expires unless its download time is known";
    EXPECT_TRUE(assets.IsExpired("https://x/y"));

    player.SetSongDataCachedTime(clock.LocalNow());
    player.SetSongAssetCachedTime("a", clock.LocalNow());
    assets.SetCacheTime(clock.UtcNow(), "https://x/y");
    EXPECT_EQ(settings.GetText("CachedAssetDataKey/httpsxy"), "12/25/2026 10:30");
    PassHours(12 - 59 / 3600.0); // exactly 12 hours after the minute that is stored
    EXPECT_FALSE(player.IsSongDataExpired());
    EXPECT_FALSE(assets.IsExpired("https://x/y"));
    PassHours(0.01);
    EXPECT_TRUE(player.IsSongDataExpired());
    EXPECT_TRUE(assets.IsExpired("https://x/y"));
    EXPECT_FALSE(assets.IsExpired("https://x/y", 13));

    GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 12;
    EXPECT_TRUE(player.IsSongAssetExpired("a"));
    player.SetSongDataCachedTime(clock.LocalNow());
    GameConfig::NUM_HOUR_EXPIRE_SONGDATA = 999999;
    EXPECT_FALSE(player.IsSongDataExpired());
    player.SetSongDataCachedTime(Date());
    EXPECT_TRUE(player.IsSongDataExpired());
}

TEST_F(Storages, DownloadTheCatalogueAgainIfTheClockWasAYearAhead) {
    PlayerStorage& player = Registry().GetPlayerStorage();
    player.SetSongDataCachedTime(clock.LocalNow() + std::chrono::days(365));
    EXPECT_TRUE(player.IsSongDataExpired());
}

TEST_F(Storages, DownloadPicturesAndItemsAgainIfTheClockWasAYearAhead) {
    CachedAssetStorage& assets = Registry().GetCachedAssetStorage();
    assets.SetCacheTime(clock.UtcNow() + std::chrono::days(365), "https://x/y");
    EXPECT_TRUE(assets.IsExpired("https://x/y"));
}

TEST_F(Storages, DownloadTheBannersAgainIfTheClockWasAYearAhead) {
    AdsBannerStorage& banners = Registry().GetAdsBannerStorage();
    banners.SaveCachedBanners(CloudAdsBannerCollection::New());
    banners.SaveEventSubmissionTime();
    PassHours(-365 * 24);
    EXPECT_TRUE(banners.GetCachedBanners().Expired());
    EXPECT_TRUE(banners.CanSubmitBannerEvents());
}

TEST_F(Storages, MakeABackupIdOnce) {
    const std::string id = Registry().GetPlayerStorage().GetBackupDataId();
    EXPECT_EQ(id.size(), 36u);
    EXPECT_EQ(Registry().GetPlayerStorage().GetBackupDataId(), id);
}

TEST_F(Storages, RememberChallengesAndIntros) {
    ChallengeStorage& challenges = Registry().GetChallengeStorage();
    challenges.SetGotOver("c", "a");
    challenges.SetGotOverByAds("c", "a");
    challenges.ClearGotOverByAds("c", "a");
    EXPECT_TRUE(challenges.IsGotOver("c", "a"));
    EXPECT_FALSE(challenges.IsGotOverByAds("c", "a"));
    EXPECT_FALSE(challenges.IsGotOver("d", "a"));
    Registry().GetGameIntroStorage().SetIntroSeen("url");
    EXPECT_TRUE(Registry().GetGameIntroStorage().IsIntroSeen("url"));
}

TEST_F(Storages, ListTheSongsOfAWeekOnce) {
    AchievementStorage& achievements = Registry().GetAchievementStorage();
    settings.SetText("NoMissedSongsInWeekKey_1", "a,,b");
    EXPECT_EQ(achievements.AddNoMissSong(1, "a"), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(achievements.AddNoMissSong(1, ""), (std::vector<std::string>{"a", "b"}));
    achievements.RemoveNoMissSong(1, "a");
    EXPECT_EQ(settings.GetText("NoMissedSongsInWeekKey_1"), "b");
    EXPECT_TRUE(achievements.GetNoMissSongs(11).empty());
    achievements.SetCollected("first");
    EXPECT_EQ(analytics.events.back().name, "ICustomGameEvent:OnCollectedAchievement:first");
}

TEST_F(Storages, KeepBannerCountsUntilTheyAreConfirmed) {
    AdsBannerStorage& banners = Registry().GetAdsBannerStorage();
    banners.RecordBannerViews({"x", "x", "y"});
    banners.RecordBannerClick("x");
    const BannerCounterCollection sent = banners.GetBannerCounters();
    ASSERT_EQ(sent.bannerCounters.size(), 2u);
    EXPECT_EQ(sent.bannerCounters[0].viewed, 2);
    EXPECT_EQ(sent.bannerCounters[0].clicked, 1);

    banners.RecordBannerViews({"x"}); // while the counts are being sent
    banners.ForgetBannerCounters(sent);
    ASSERT_EQ(banners.GetBannerCounters().bannerCounters.size(), 1u);
    EXPECT_EQ(banners.GetBannerCounters().bannerCounters[0].viewed, 1);

    std::vector<std::string> many;
    for (int i = 0; i < 150; ++i) many.push_back(std::to_string(i));
    banners.RecordBannerViews(many);
    EXPECT_EQ(banners.GetBannerCounters().bannerCounters.size(), 100u);
    settings.SetText("GetBannerCounters_key", "{\"bannerCounters\": [");
    EXPECT_TRUE(banners.GetBannerCounters().bannerCounters.empty());
}

TEST_F(Storages, SendBannerCountsOnceADay) {
    AdsBannerStorage& banners = Registry().GetAdsBannerStorage();
    EXPECT_TRUE(banners.CanSubmitBannerEvents());
    banners.SaveEventSubmissionTime();
    PassHours(23.9);
    EXPECT_FALSE(banners.CanSubmitBannerEvents());
    PassHours(0.2);
    EXPECT_TRUE(banners.CanSubmitBannerEvents());
}

TEST_F(Storages, KeepTheBannersForADay) {
    AdsBannerStorage& banners = Registry().GetAdsBannerStorage();
    EXPECT_TRUE(banners.GetCachedBanners().Expired());
    CloudAdsBannerCollection fresh = CloudAdsBannerCollection::New();
    fresh.banners.push_back({.id = "x", .gamePackageIds = {"p"}, .screenType = 2});
    banners.SaveCachedBanners(fresh);
    EXPECT_FALSE(banners.GetCachedBanners().Expired());
    EXPECT_EQ(banners.GetCachedBanners().banners.at(0).gamePackageIds, std::vector<std::string>{"p"});
    PassHours(24);
    EXPECT_TRUE(banners.GetCachedBanners().Expired());
    GameConfig::CLOUD_ADS_BANNER_EXPIRED_HOURS = std::numeric_limits<int>::max();
    EXPECT_FALSE(banners.GetCachedBanners().Expired()) << "they never expire";
}

}
