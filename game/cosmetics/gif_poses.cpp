#include "game/cosmetics/gif_poses.h"
#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/draw/renderer.h"
#include "engine/store/files.h"
#include "engine/video/video.h"
#include "game/assets/asset_client.h"
#include "game/services/cloud/application_client.h"
#include <fstream>

namespace turnsong {

namespace {

namespace fs = std::filesystem;

constexpr std::uintmax_t LARGEST_FILE = 64 << 20; // bytes
constexpr int LONG_NOTES = 5;                     // poses for held notes: "SingLongStart0" to "SingLongStart4"

// A GIF or image that is being decoded.
template<class T> using Coming = std::shared_future<T>;

template<class T> Until IsThere(Coming<T> coming) {
    return {[=] { return HasEnded(coming); }};
}

// Returns the decoded file. If it can't be used, logs why and writes the reason to `fault`.
template<class T> std::optional<T> Take(const Coming<T>& coming, const std::string& address, std::string& fault) {
    try {
        return coming.get();
    } catch (const std::exception& error) {
        fault = Format("{} can't be used: {}", address, error.what());
        LogError("{}", fault);
        return {};
    }
}

Image32 ReadImage(const fs::path& file) { return DecodeImage(ReadFile(file)); }

// Checks that a download is a GIF, because a network that requires a login answers every request with its own page.
bool IsGif(const fs::path& file) {
    char begin[3] = {};
    std::ifstream(file, std::ios::binary).read(begin, sizeof begin);
    return std::string_view(begin, sizeof begin) == "GIF" && fs::file_size(file) <= LARGEST_FILE;
}

bool IsImage(const fs::path& file) try {
    return fs::file_size(file) <= LARGEST_FILE && ReadImage(file).width > 0;
} catch (const std::exception&) {
    return false;
}

Routine Fetch(std::string url, AssetDownload::Check check) {
    return ApplicationClient::Get<IAssetClient>().Download(
        {.fileUrl = url, .localPath = CharacterGifData::PathOfDownload(url), .allowToCache = false, .check = check});
}

// Downloads the files in parallel, so that the player waits only once for a server that doesn't respond. If a new file
// can't be downloaded, the expired one is used.
Routine FetchMissing(std::shared_ptr<CharacterGifData> data) {
    std::map<std::string, Routine> downloads; // by URL, as poses can share one
    for (const GifAnimation& animation : data->animations)
        if (animation.HasFile() && !animation.IsFresh())
            downloads.try_emplace(animation.url, Fetch(animation.url, &IsGif));
    const auto isOver = [](const auto& download) { return !download.second.Step(); };
    while (std::erase_if(downloads, isOver), !downloads.empty()) co_yield NextFrame();
}

// For held notes without a pose of their own, adds a copy of the pose for short notes in the same direction.
void AddPosesOfLongNotes(CharacterGifData& data) {
    for (int i = 0; i < LONG_NOTES; ++i) {
        const GifAnimation* sung = data.Find(Format("Sing{}", i));
        const std::string name = Format("SingLongStart{}", i);
        if (!sung || data.Find(name)) continue;
        GifAnimation held = *sung;
        held.name = name;
        data.animations.push_back(std::move(held));
    }
}

// The last value that it yields is the picture, if it could be loaded.
Routine LoadIcon(std::string url) {
    const std::string path = CharacterGifData::PathOfDownload(url);
    if (!The<Files>().Has(path)) co_yield Fetch(url, &IsImage);
    if (!The<Files>().Has(path)) co_return;
    const auto coming = RunInBackground([file = *The<Files>().Find(path)] { return ReadImage(file); }).share();
    co_yield IsThere(coming);
    std::string fault;
    if (auto image = Take(coming, url, fault)) co_yield MakePicture(std::move(*image));
}

// Decodes all GIFs in parallel. If one of them can't be used, `poses` gets none.
Routine TakeGifs(std::shared_ptr<CharacterGifData> data, std::shared_ptr<GifPoses> poses, std::int64_t maxBytes) {
    const auto bytesLeft = std::make_shared<std::atomic<std::int64_t>>(maxBytes);
    std::map<fs::path, Coming<std::shared_ptr<const Gif>>> coming; // poses can share a file
    for (const GifAnimation& animation : data->animations) {
        const auto file = animation.FindFile();
        if (file && !coming.contains(*file))
            coming[*file] = RunInBackground([file = *file, bytesLeft] { return ReadGif(file, *bytesLeft); }).share();
    }
    for (const GifAnimation& animation : data->animations) {
        const auto found = coming.find(animation.FindFile().value_or(""));
        if (found == coming.end()) continue;
        // Yields only if the GIF isn't ready yet, because every wait takes at least a frame.
        if (const Until isThere = IsThere(found->second); !isThere.test()) co_yield isThere;
        const std::string address = animation.file ? animation.file->name : animation.url;
        const auto gif = Take(found->second, address, poses->fault);
        if (!gif) {
            poses->gifs.clear();
            co_return;
        }
        poses->gifs[animation.name] = *gif;
    }
}

Routine TakeIcons(std::shared_ptr<CharacterGifData> data, std::shared_ptr<GifPoses> poses) {
    poses->icons = data->health_icon;
    for (const auto& [url, icon] :
         {std::pair(data->health_icon_url, &poses->icons), std::pair(data->health_icon_die_url, &poses->iconDie)}) {
        if (url.empty()) continue;
        const Routine load = LoadIcon(url);
        co_yield load;
        if (const auto* loaded = load.As<std::shared_ptr<Picture>>()) *icon = *loaded;
    }
}

}

Routine LoadGifPoses(std::shared_ptr<CharacterGifData> data, std::int64_t maxBytes) {
    co_yield NextFrame();
    if (const GifPosesPtr known = data->poses.lock()) {
        co_yield known;
        co_return;
    }
    AddPosesOfLongNotes(*data);
    co_yield FetchMissing(data);
    const auto poses = std::make_shared<GifPoses>();
    co_yield TakeGifs(data, poses, maxBytes);
    co_yield TakeIcons(data, poses);
    data->poses = poses;
    co_yield GifPosesPtr(poses);
}

}
