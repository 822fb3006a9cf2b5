#include "game/flow/banners/image_loader.h"
#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/store/files.h"
#include "game/core/debug_log.h"
#include "game/core/objects/parts.h"
#include "game/core/storage_registry.h"
#include "game/services/cloud/http_client.h"

namespace turnsong {

constexpr int LARGEST_SIDE = 1024; // pixels; no banner is shown larger

using Coming = std::future<std::optional<Image32>>;

static Image32 Halve(const Image32& large) {
    Image32 small{large.width / 2, large.height / 2};
    small.pixels.resize(std::size_t(small.width) * std::size_t(small.height) * 4);
    const std::size_t row = std::size_t(large.width) * 4;
    auto to = small.pixels.begin();
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x)
            for (std::size_t at = std::size_t(2 * y) * row + std::size_t(x) * 8, end = at + 4; at < end; ++at)
                *to++ = std::uint8_t(
                    (large.pixels[at] + large.pixels[at + 4] + large.pixels[at + row] + large.pixels[at + row + 4]) / 4);
    return small;
}

// Scales large images down. Returns nullopt if the bytes aren't an image.
static std::optional<Image32> Decode(const std::string& bytes) {
    try {
        Image32 picture = DecodeImage(bytes);
        while (std::min(picture.width, picture.height) > 1 && std::max(picture.width, picture.height) > LARGEST_SIDE)
            picture = Halve(picture);
        return picture;
    } catch (const std::exception&) {
        return {};
    }
}

static Coming Read(std::string file) {
    return RunInBackground([files = The<Files>(), file = std::move(file)] {
        const auto bytes = files.Read(file);
        return bytes ? Decode(*bytes) : std::nullopt;
    });
}

// Saves the image only if it can be decoded.
static Coming DecodeAndKeep(std::string bytes, std::string file) {
    return RunInBackground([files = The<Files>(), bytes = std::move(bytes), file = std::move(file)] {
        auto picture = Decode(bytes);
        if (picture && !file.empty()) files.Write(file, bytes);
        return picture;
    });
}

static Until IsThere(const Coming& picture) {
    return {[&picture] { return HasEnded(picture); }};
}

void ImageLoader::Wake() {
    if (!image) image = object->Get<Image>();
}

void ImageLoader::Show(bool hasPicture) {
    object->SetActive(hasPicture);
    Switch(standIn, !hasPicture);
}

void ImageLoader::SetPicture(const std::shared_ptr<Picture>& picture) {
    for (const auto& place : {image, rawImage}) {
        if (!place) continue;
        place->picture = picture;
        place->isVisible = picture != nullptr;
    }
}

void ImageLoader::LoadFromUrl(const std::string& address, const std::string& cacheFile, int cacheHours) {
    loading.Stop();
    Show(!address.empty());
    if (address.empty()) return;
    SetPicture(nullptr);
    loading = StartRoutine(Load(address, cacheFile, cacheHours > 0));
}

Routine ImageLoader::Load(std::string address, std::string cacheFile, bool mayBeOld) {
    CachedAssetStorage& times = StorageRegistry::Instance().GetCachedAssetStorage();
    std::optional<Image32> picture;
    if (mayBeOld && !times.IsExpired(address) && The<Files>().Has(cacheFile)) {
        DebugLog::Log("LOAD FROM LOCAL: {}", cacheFile);
        Coming kept = Read(cacheFile);
        co_yield IsThere(kept);
        picture = kept.get();
    }
    for (Routine request = HttpClient().Get(address); !picture && request.Step(); co_yield request.Value()) {
        const auto* answer = request.As<HttpResponse>();
        if (!answer) continue;
        DebugLog::Log("Download {} succes", address);
        if (!cacheFile.empty()) LocalFileSystem::LogWrite(cacheFile);
        Coming fresh = DecodeAndKeep(answer->data, cacheFile);
        co_yield IsThere(fresh);
        picture = fresh.get();
        if (picture && !cacheFile.empty()) times.SetCacheTime(The<Clock>().UtcNow(), address);
    }
    if (!picture) {
        LogInfo("There is no picture at {}", address);
        Show(false);
        co_return;
    }
    SetPicture(MakePicture(std::move(*picture)));
}

REGISTER(ImageLoader)

}
