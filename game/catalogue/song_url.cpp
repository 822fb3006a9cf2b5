#include "game/catalogue/song_url.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/store/files.h"
#include "game/core/common_extensions.h"
#include "game/core/download_folders.h"
#include <algorithm>

namespace turnsong {

REGISTER(SongUrl)
REGISTER(SongUrlCollection)

namespace {

std::string FileName(const std::string& songId, DifficultMode difficulty) {
    const std::string name = songId + CommonExtensions::GetDifficultyName(difficulty);
    return IsPlainName(name) ? name : "";
}

std::string LocalPath(const std::string& fileName) {
    return fileName.empty() ? "" : DownloadFolders::SONGS + ("/" + fileName);
}

}

const SongUrl* SongUrlCollection::Choose(DifficultMode difficulty) const {
    const auto own = std::ranges::find(songUrls, difficulty, &SongUrl::difficultMode);
    if (own != songUrls.end() && own->IsValid()) return &*own;
    const auto normal = std::ranges::find(songUrls, DifficultMode::normal, &SongUrl::difficultMode);
    return normal == songUrls.end() ? nullptr : &*normal;
}

std::string SongUrlCollection::GetAssetUrl(DifficultMode difficulty) const {
    const SongUrl* url = Choose(difficulty);
    return url ? url->assetUrl : "";
}

std::string SongUrlCollection::GetBackupAssetUrl(DifficultMode difficulty) const {
    const SongUrl* url = Choose(difficulty);
    return url ? url->backupAssetUrl : "";
}

std::string SongUrlCollection::GetAssetFileName(const std::string& songId, DifficultMode difficulty) const {
    const SongUrl* url = Choose(difficulty);
    return url ? FileName(songId, url->difficultMode) : "";
}

std::string SongUrlCollection::GetLocalAssetPath(const std::string& songId, DifficultMode difficulty) const {
    return LocalPath(GetAssetFileName(songId, difficulty));
}

void SongUrlCollection::DeleteLocalAssets(const std::string& songId) const {
    for (const SongUrl& url : songUrls) {
        const std::string path = LocalPath(FileName(songId, url.difficultMode));
        if (url.IsValid() && !path.empty()) The<Files>().Delete(path);
    }
}

std::vector<std::string> SongUrlCollection::AllUrls() const {
    std::vector<std::string> all;
    const auto add = [&](const std::string& url) {
        if (!url.empty() && std::ranges::find(all, url) == all.end()) all.push_back(url);
    };
    for (const SongUrl& url : songUrls) add(url.assetUrl);
    for (const SongUrl& url : songUrls) add(url.backupAssetUrl);
    return all;
}

}
