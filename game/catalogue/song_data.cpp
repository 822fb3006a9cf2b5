#include "game/catalogue/song_data.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/picture.h"
#include "engine/store/archive.h"
#include "game/core/game_config.h"
#include <algorithm>

namespace turnsong {

REGISTER(WeekRelationship)
REGISTER(ModInfo)
REGISTER(SongData)

namespace {

const std::string& OneOf(const std::string& remote, const std::string& own) { return remote.empty() ? own : remote; }

}

std::shared_ptr<SongData> SongData::Read(const std::filesystem::path& file) {
    const auto archive = Archive::Open(file);
    if (!archive) return nullptr;
    const auto& names = archive->Names();
    const auto asset = std::ranges::find_if(names, [](const std::string& n) { return n.find(".asset") != n.npos; });
    const auto catalogue = asset == names.end() ? nullptr : archive->Find<SongData>(asset->substr(0, asset->rfind('.')));
    if (catalogue) std::erase(catalogue->listSong, nullptr);
    return catalogue && !catalogue->listSong.empty() ? catalogue : nullptr;
}

std::shared_ptr<SongData> SongData::LoadCached(const std::string& path) {
    if (!The<Files>().Has(path)) return nullptr;
    const auto catalogue = Read(*The<Files>().Find(path));
    if (!catalogue) The<Files>().Delete(path);
    return catalogue;
}

std::string SongData::CloudSongDataUrl() const { return OneOf(GameConfig::SONG_DATA_URL, cloudSongDataUrl); }
std::string SongData::CloudSongDataAdsUrl() const { return OneOf(GameConfig::SONG_DATA_ADS_URL, cloudSongDataUrl); }
std::string SongData::CloudSongDataBackupUrl() const {
    return OneOf(GameConfig::SONG_DATA_BACKUP_URL, cloudSongDataBackupUrl);
}

std::vector<SongPtr> SongData::listSongOffline() const {
    std::vector<SongPtr> songs;
    std::ranges::copy_if(listSong, std::back_inserter(songs),
                         [](const SongPtr& song) { return song->IsPlayableOffline(); });
    return songs;
}

const std::vector<std::shared_ptr<Picture>>& SongData::CharacterIcons() {
    if (!characterIcons.empty()) return characterIcons;
    for (const SongPtr& song : listSong) {
        for (const auto& icon : {song->myCharacterIcon, song->opCharacterIcon}) {
            const bool isNew =
                icon && std::ranges::find(characterIcons, icon->name, &Picture::name) == characterIcons.end();
            if (isNew) characterIcons.push_back(icon);
        }
    }
    return characterIcons;
}

std::shared_ptr<Picture> SongData::GetCharacterIcon(const std::string& name) {
    const auto& icons = CharacterIcons();
    const auto found = std::ranges::find(icons, name, &Picture::name);
    if (found != icons.end()) return *found;
    return icons.empty() ? nullptr : icons.front();
}

void SongData::DeleteExpiredSongAssets() const {
    for (const SongPtr& song : listSong)
        if (song->IsAssetExpired()) song->ClearCachedAsset();
}

void SongData::DeleteAllSongAssets() const {
    for (const SongPtr& song : listSong) song->ClearCachedAsset();
}

}
