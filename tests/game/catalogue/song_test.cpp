#include "engine/draw/picture.h"
#include "engine/store/text_asset.h"
#include "game/catalogue/song_data_unit_test.h"
#include "game/catalogue/url_utils.h"
#include "game/core/storage_registry.h"
#include "tests/game/catalogue/session_test.h"

namespace turnsong {

class Songs : public SessionTest {};

TEST_F(Songs, FilesAreNamedAfterTheSong) {
    Song song;
    song.id = "mic";
    EXPECT_EQ(song.GetInstFileName() + " " + song.GetVoicesFileName(), "mic_Inst mic_Voices");
    song.fileId = "m2";
    song.hasVocal = false;
    EXPECT_EQ(song.GetInstFileName() + " " + song.GetVoicesFileName(), "m2 m2");
    song.weekId = "w";
    EXPECT_EQ(song.ModOrWeekId(), "w");
    EXPECT_EQ(song.GetCoinBonus(DifficultMode::hard), -1);
    EXPECT_EQ(song.GetCoinPrice(), GameConfig::NUM_COIN_UNLOCK_EACH_SONG);
}

TEST_F(Songs, ACopyHasOnlyWhatIsNeededToPlayIt) {
    Song song("mic", "m2", "Nơi này", "Đen", true, true, true, false);
    EXPECT_EQ(song.songNameUnicode + song.singerUnicode, "Noi nayDen");
    EXPECT_EQ(song.name, "☑1 - Nơi này - Đen -  -  -  - ");
    song.speedMultipleHard = 1.5f;
    song.numCoinUnlock = 9;
    song.modId = "mod";
    song.songUrlCollection.songUrls[1].assetUrl = "https://cdn.example/mic";
    const Song copy(song);
    EXPECT_EQ(copy.GetFileId(), "m2");
    EXPECT_EQ(copy.GetSpeedMultiple(DifficultMode::hard), 1.5f);
    EXPECT_EQ(copy.AssetUrl(), "https://cdn.example/mic");
    EXPECT_EQ(copy.numCoinUnlock, -1);
    EXPECT_EQ(copy.modId, "");
}

TEST_F(Songs, ADateNeedsNoTime) {
    Song song;
    EXPECT_EQ(song.CreatedDate(), Date::min());
    song.createdDate = "2026-12-31";
    EXPECT_EQ(song.CreatedDate(), ReadDate("2026-12-31T00:00:00Z"));
}

TEST_F(Songs, OfOneDateHaveTheSameDateWheneverItIsRead) {
    Clock running; // unlike the test's own clock, it also advances during a frame
    const Provide<Clock> provided(running);
    Song song;
    song.createdDate = "2026-12-30T00:00:00Z";
    const Date date = song.CreatedDate();
    for (int i = 0; i < 100; ++i) ASSERT_EQ(song.CreatedDate(), date);
}

TEST_F(Songs, OptionsStayUnlocked) {
    Song song;
    song.id = "mic";
    EXPECT_FALSE(song.IsNoteUpUnlocked(GameMode::FreePlay));
    song.UnlockNoteUp(GameMode::FreePlay);
    EXPECT_TRUE(song.IsNoteUpUnlocked(GameMode::FreePlay));
    EXPECT_FALSE(song.IsNoteUpUnlocked(GameMode::FreePlayLandscape));
    song.UnlockNoteUp(GameMode::FreePlayLandscape);
    EXPECT_EQ(settings.GetInt("unlock-note_up-mic") + settings.GetInt("FreePlayLandscape-unlock-note_up-mic"), 2);

    EXPECT_FALSE(song.IsSwapCharacterUnlocked());
    song.UnlockSwapCharacter();
    EXPECT_TRUE(song.IsSwapCharacterUnlocked());
    song.id = Song::TutorialId;
    EXPECT_TRUE(song.IsSwapCharacterUnlocked());
}

TEST_F(Songs, AStageIsDownloadedForItsDifficultyOrForAll) {
    SongUrlCollection urls;
    urls.songUrls[1].assetUrl = "https://a/normal";
    urls.songUrls[2].backupAssetUrl = "https://b/never";
    urls.songUrls[3] = {DifficultMode::hell, "https://a/hell", "https://a/normal"};
    const auto show = [&](DifficultMode difficulty) {
        return urls.GetAssetUrl(difficulty) + " " + urls.GetBackupAssetUrl(difficulty) + " " +
               urls.GetLocalAssetPath("mic", difficulty);
    };
    EXPECT_EQ(show(DifficultMode::hard), "https://a/normal  bundles/mic");
    EXPECT_EQ(show(DifficultMode::hell), "https://a/hell https://a/normal bundles/mic-hell");
    EXPECT_EQ(urls.AllUrls(), (std::vector<std::string>{"https://a/normal", "https://a/hell", "https://b/never"}));
    urls.songUrls = {{DifficultMode::hard}};
    EXPECT_EQ(show(DifficultMode::easy), "  ");
}

TEST_F(Songs, OnlyPlainIdsBecomeFileNames) {
    files.Write("secret", "x");
    SongUrlCollection urls;
    for (SongUrl& url : urls.songUrls) url.assetUrl = "https://a/b";
    for (const char* id : {"../secret", "..", "a/b", "", ".hidden", "a\nb"}) {
        EXPECT_EQ(urls.GetLocalAssetPath(id, DifficultMode::normal), "") << id;
        EXPECT_EQ(urls.GetAssetFileName(id, DifficultMode::normal), "") << id;
        urls.DeleteLocalAssets(id);
    }
    EXPECT_TRUE(files.Has("secret"));
}

TEST_F(Songs, DownloadedStagesAreClearedWhenTheyExpire) {
    for (const char* id : {"old", "new", "built"}) {
        const SongPtr song = AddSong(id, "w");
        song->isIncludeInBuild = id == std::string("built");
        song->songUrlCollection.songUrls[1].assetUrl = "https://a/b";
        files.Write("bundles/" + song->id, "stage");
    }
    GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 5;
    PlayerStorage& player = StorageRegistry::Instance().GetPlayerStorage();
    player.SetSongAssetCachedTime("old", clock.LocalNow() - std::chrono::hours(6));
    player.SetSongAssetCachedTime("new", clock.LocalNow());

    catalogue->DeleteExpiredSongAssets();
    EXPECT_FALSE(catalogue->listSong[0]->HasCachedAsset());
    EXPECT_TRUE(catalogue->listSong[1]->HasCachedAsset());
    EXPECT_FALSE(catalogue->listSong[2]->HasCachedAsset()) << "it ships with the game";
    EXPECT_EQ(Ids(catalogue->listSongOffline()), "new built");
    EXPECT_TRUE(Start().IsWeekDownloaded("nowhere"));
    EXPECT_FALSE(LevelController::ins->IsWeekDownloaded("w"));
    catalogue->DeleteAllSongAssets();
    EXPECT_FALSE(files.Has("bundles/new"));
}

TEST_F(Songs, RemoteAddressesReplaceThoseOfTheCatalogue) {
    catalogue->cloudSongDataUrl = "own";
    GameConfig::SONG_DATA_URL = "";
    EXPECT_EQ(catalogue->CloudSongDataUrl(), "own");
    GameConfig::SONG_DATA_URL = "remote";
    EXPECT_EQ(catalogue->CloudSongDataUrl(), "remote");
    EXPECT_EQ(UrlUtils::ToFileUrl("/a") + " " + UrlUtils::ToFileUrl("jar:file://b!/c"), "file:///a jar:file://b!/c");
}

TEST_F(Songs, TheCatalogueCheckNamesWhatIsMissing) {
    AddSong("whole", "w");
    AddSong("bare", "w");
    AddSong("online", "w")->isIncludeInBuild = false;
    const LevelController& session = Start();
    const auto chart = std::make_shared<TextAsset>();
    chart->text = "{}";
    for (const char* id : {"whole", "online"}) The<Resources>().Add(Format("Level/{}", id), chart);
    The<Resources>().Add("maps/whole", std::make_shared<Template>());
    session.object->AddNew("check")->Add<SongDataUnitTest>()->songData = catalogue;
    log.lines.clear();
    session.object->game->Frame(0.1);
    std::string lines;
    for (const Log::Line& line : log.lines) lines += line.text + "; ";
    EXPECT_EQ(lines, "Thieu map trong build bare; Thieu level trong build bare; Hoan thanh unit test songData; ");
}

TEST_F(Songs, EachIconOfACharacterIsListedOnce) {
    EXPECT_EQ(catalogue->GetCharacterIcon("x"), nullptr);
    const auto icon = [](const char* name) {
        auto picture = std::make_shared<Picture>();
        picture->name = name;
        return picture;
    };
    const SongPtr first = AddSong("a", "w"), second = AddSong("b", "w");
    first->myCharacterIcon = icon("singer");
    second->myCharacterIcon = icon("singer");
    second->opCharacterIcon = icon("rival");
    EXPECT_EQ(catalogue->CharacterIcons().size(), 2);
    EXPECT_EQ(catalogue->GetCharacterIcon("rival"), second->opCharacterIcon);
    EXPECT_EQ(catalogue->GetCharacterIcon("gone"), first->myCharacterIcon);
}

}
