#pragma once
#include "game/catalogue/event_service.h"
#include "game/catalogue/song.h"
#include "game/catalogue/week_info.h"
#include "game/core/ads_banner_storage.h"
#include <filesystem>

namespace turnsong {

// A catalogue: songs, the weeks and events that they belong to, and where a newer version of it can be found. One
// catalogue ships with the game. A downloaded one replaces it completely.
class SongData : public Asset {
public:
    std::vector<SongPtr> listSong; // the songs of a week are next to each other
    std::vector<std::string> listNewSongsID, listHotSongsID;
    std::vector<WeekRelationship> weeksRelationships; // a week without an entry leads to the next week
    std::vector<ModInfo> modInfos;
    std::vector<EventPtr> eventDataMasters;
    EventData eventData;
    std::vector<RawCloudAdsBanner> localAdsBanners; // notices on the hub's notice board
    std::string cloudSongDataUrl, cloudSongDataBackupUrl;

    // Where the downloaded catalogues are kept in the player's data folder
    static constexpr const char* CACHED_SONG_DATA = "Cached/SongData/cachedSongData";
    static constexpr const char* CACHED_SONG_DATA_ADS = "Cached/SongDataAds/cachedSongDataAds";

    // These read a catalogue from a downloaded archive, and return null if that fails. LoadCached then deletes the
    // file.
    static std::shared_ptr<SongData> Read(const std::filesystem::path& archive);
    static std::shared_ptr<SongData> LoadCached(const std::string& path);

    // The remote configuration can replace these addresses.
    std::string CloudSongDataUrl() const;
    std::string CloudSongDataAdsUrl() const; // call this on the catalogue of advertised songs
    std::string CloudSongDataBackupUrl() const;

    std::vector<SongPtr> listSongOffline() const; // songs that ship with the game or are already downloaded

    // The characters' icons, each once. They also serve as the players' avatars.
    const std::vector<std::shared_ptr<Picture>>& CharacterIcons();
    std::shared_ptr<Picture> GetCharacterIcon(const std::string& name); // the first icon if none has this name

    void DeleteExpiredSongAssets() const;
    void DeleteAllSongAssets() const;

private:
    std::vector<std::shared_ptr<Picture>> characterIcons;

    FIELDS(SongData, Asset, listSong, listNewSongsID, listHotSongsID, weeksRelationships, modInfos, eventDataMasters,
           eventData, localAdsBanners, cloudSongDataUrl, cloudSongDataBackupUrl)
};

using SongDataPtr = CheckedPtr<SongData>;

}
