#include "game/assets/image_downloader.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/store/files.h"
#include "engine/ui/controls.h"
#include "game/core/delayed_call.h"
#include "game/core/download_folders.h"
#include "game/services/cloud/http_client.h"

namespace turnsong {

namespace {

Files Folder() { return Files(The<Files>().Folder() / DownloadFolders::PICTURES); }

// Some callers write a slash before the name.
std::string_view Inside(std::string_view name) {
    return name.substr(std::min(name.find_first_not_of('/'), name.size()));
}

// Images are stored as PNG, whatever their format on the server.
std::string AsPng(const std::string& bytes) {
    const TemporaryFolder aside;
    WritePng(DecodeImage(bytes), aside / "picture.png");
    return ReadFile(aside / "picture.png");
}

bool Keep(const std::string& name, const std::string& type, const std::string& bytes) {
    try {
        if (type == "image") return Folder().Write(Inside(name), AsPng(bytes));
        if (type == "json") return Folder().Write(Inside(name), bytes);
        LogError("{}: {} is no type of file", name, type);
    } catch (const std::exception& error) {
        LogError("{}: {}", name, error.what());
    }
    return false;
}

// Calls `take` with the response's bytes, or with null if the request failed.
Routine Fetch(std::string url, std::function<void(const std::string* bytes)> take) {
    HttpClient client;
    for (Routine request = client.Get(url); request.Step(); co_yield NextFrame()) {
        if (const auto* response = request.As<HttpResponse>()) take(&response->data);
        if (const auto* error = request.As<HttpError>()) {
            LogError("{}: {}", url, error->message);
            take(nullptr);
        }
    }
}

}

void ImageDownloader::download(std::string url, std::string name, std::string type, Callback<bool> callback) {
    CoroutineFunction::StartRoutine(
        Fetch(url, [=](const std::string* bytes) { callback(bytes && Keep(name, type, *bytes)); }));
}

void ImageDownloader::download(std::string url, std::string name, std::string type) {
    if (!isFileExist(name)) download(std::move(url), std::move(name), std::move(type), {});
}

void ImageDownloader::LoadImgFromURL(std::string url, Callback<std::shared_ptr<Picture>> callback) {
    CoroutineFunction::StartRoutine(Fetch(url, [=](const std::string* bytes) {
        std::shared_ptr<Picture> picture;
        try {
            if (bytes) picture = MakePicture(DecodeImage(*bytes));
        } catch (const std::exception& error) {
            LogError("{}: {}", url, error.what());
        }
        callback(picture);
    }));
}

bool ImageDownloader::isFileExist(const std::string& name) { return Folder().Has(Inside(name)); }

std::shared_ptr<Picture> ImageDownloader::loadSprite(const std::string& name) {
    try {
        const auto bytes = Folder().Read(Inside(name));
        return bytes ? MakePicture(DecodeImage(*bytes)) : nullptr;
    } catch (const std::exception& error) {
        LogInfo("{}: {}", name, error.what());
        return nullptr;
    }
}

bool ImageDownloader::loadImage(Image& image, const std::string& name) {
    const auto picture = loadSprite(name);
    if (picture) image.picture = picture;
    return picture != nullptr;
}

std::string ImageDownloader::loadText(const std::string& name) { return Folder().Read(Inside(name)).value_or(""); }

bool ImageDownloader::writeText(const std::string& name, const std::string& text) {
    return Folder().Write(Inside(name), text);
}

}
