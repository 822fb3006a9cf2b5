#include "game/cosmetics/character_gif_data.h"
#include "engine/base/json_tree.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/draw/picture.h"
#include "engine/store/files.h"
#include "engine/store/resources.h"
#include "engine/video/video.h"
#include "game/core/common_extensions.h"
#include "game/core/debug_log.h"
#include "game/core/download_folders.h"
#include "game/core/game_config.h"
#include <algorithm>
#include <chrono>
#include <stdexcept>

namespace turnsong {

REGISTER(GifAnimation)
REGISTER(CharacterGifData)

namespace {

constexpr const char* FOLDER = "characters/gif"; // one file for each singer that the player has built

std::string PathOf(const std::string& id) { return Format("{}/{}.json", FOLDER, id); }

}

// ---- loading and saving

std::optional<std::string> CharacterGifData::TextOf(const std::string& id) {
    return IsPlainName(id) ? The<Files>().Read(PathOf(id)) : std::nullopt;
}

std::shared_ptr<CharacterGifData> CharacterGifData::Load(const std::string& id) {
    const auto text = TextOf(id);
    if (!text) {
        DebugLog::Log("CharacterGifData not found at {}", PathOf(id));
        return nullptr;
    }
    try {
        return FromJson(*text);
    } catch (const std::runtime_error& error) {
        LogError("{}: {}", PathOf(id), error.what());
        return nullptr;
    }
}

std::shared_ptr<CharacterGifData> CharacterGifData::FromJson(const std::string& text) {
    JsonContext context;
    context.asset = [](const std::string& path, const Type& wanted) { return The<Resources>().Find(path, wanted); };
    const auto data = std::make_shared<CharacterGifData>();
    const auto faults = ReadJson(text, TypeOf<CharacterGifData>(), BeginOf(*data), context);
    if (!faults.empty()) throw std::runtime_error(faults[0]);
    return data;
}

std::string CharacterGifData::ToJson() const {
    Json json = Json::parse(WriteJson(*this));
    json.erase("name"); // the asset's path among the resources, which doesn't belong in the file
    return json.dump(4);
}

bool CharacterGifData::Save() const { return IsPlainName(id) && The<Files>().Write(PathOf(id), ToJson()); }

// ---- poses

const GifAnimation* CharacterGifData::Find(const std::string& animation) const {
    const auto found = std::ranges::find(animations, animation, &GifAnimation::name);
    return found == animations.end() ? nullptr : &*found;
}

Vec3 CharacterGifData::FootPosition() const {
    return footPosition.size() == 2 ? Vec3(footPosition[0], footPosition[1]) : Vec3();
}

// ---- downloaded files

// Keeps the part after a question mark: on some servers only that says which file is meant.
std::string CharacterGifData::PathOfDownload(const std::string& url) {
    return CommonExtensions::GetCachePathForUrl(Replace(url, "?", "/"), DownloadFolders::SINGERS);
}

std::optional<std::filesystem::path> GifAnimation::FindFile() const {
    if (file) return *file->file;
    const std::string path = url.empty() ? "" : CharacterGifData::PathOfDownload(url);
    return The<Files>().Has(path) ? The<Files>().Find(path) : std::nullopt;
}

bool GifAnimation::IsFresh() const {
    const auto found = FindFile();
    if (!found || file) return found.has_value();
    std::error_code error;
    const auto time = std::filesystem::last_write_time(*found, error);
    const std::chrono::duration<double, std::ratio<3600>> hours = decltype(time)::clock::now() - time;
    return error || hours.count() <= GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA;
}

bool CharacterGifData::IsDownloaded() const {
    return std::ranges::all_of(animations, [](const GifAnimation& one) { return !one.HasFile() || one.IsFresh(); });
}

void CharacterGifData::DeleteDownloadedFiles() const {
    for (const GifAnimation& animation : animations) {
        const std::string path = animation.url.empty() ? "" : PathOfDownload(animation.url);
        if (The<Files>().Has(path)) The<Files>().Delete(path);
    }
}

void CharacterGifData::DeleteAllDownloads() { The<Files>().Delete(DownloadFolders::SINGERS); }

}
