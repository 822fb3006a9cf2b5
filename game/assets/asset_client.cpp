#include "game/assets/asset_client.h"
#include "engine/base/log.h"
#include "engine/store/archive.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/download_folders.h"
#include "game/core/local_file_system.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

SERVICE_CLIENT(IAssetClient, AssetClient)

namespace {

namespace fs = std::filesystem;

using DownloadFolders::UNFINISHED;

// "https://cdn.example.com/a/b" -> "cdnexamplecom"
std::string SourceLabel(const std::string& url) {
    const std::string address = Replace(Replace(url, "http://", ""), "https://", "");
    return Replace(address.substr(0, address.find('/')), ".", "");
}

void NoteDownload(const AssetDownload& done, std::uint64_t bytes, double seconds) {
    if (!done.isTimed) {
        LogInfo("Downloaded file: {}", bytes);
        LogInfo("WRITE FILE TO: {}", done.localPath);
        return;
    }
    const std::uint64_t size = bytes >> 20; // whole megabytes
    const std::string source = SourceLabel(done.fileUrl);
    DebugLog::Log("WRITE FILE TO: {}", done.localPath);
    DebugLog::Log("Downloaded file: {} MB in {}s from {}", size, float(seconds), source);
    AnalyticsEventHub::GameEvents.SendDesignEvent(Format("DownloadSongTime:{}:{}MB", source, size), int(seconds));
}

// A temporary file for one download. It is deleted if the download fails or is cancelled.
class TemporaryDownload {
public:
    TemporaryDownload() {
        static int count = 0;
        file = *The<Files>().Find(Format("{}/{}", UNFINISHED, ++count));
        std::error_code ignored;
        fs::create_directories(file.parent_path(), ignored);
    }
    TemporaryDownload(const TemporaryDownload&) = delete;
    TemporaryDownload& operator=(const TemporaryDownload&) = delete;
    ~TemporaryDownload() {
        std::error_code ignored;
        fs::remove(file, ignored);
    }

    bool MoveTo(const std::string& localPath) const {
        LocalFileSystem::LogWrite(localPath);
        const auto place = The<Files>().Find(localPath);
        std::error_code error;
        if (!place || !place->has_filename()) return false;
        fs::create_directories(place->parent_path(), error);
        fs::rename(file, *place, error);
        return !error;
    }

    fs::path file;
};

}

bool AssetDownload::IsArchive(const fs::path& file) { return Archive::Open(file) != nullptr; }

// Deletes partial downloads from an earlier run that was killed.
AssetClient::AssetClient(Component& host) : ServiceClient(host) { The<Files>().Delete(UNFINISHED); }

Routine AssetClient::Download(AssetDownload wanted) {
    DebugLog::Log("START TO DOWNLOAD FILE: {}, {}", wanted.fileUrl, wanted.localPath);
    if (wanted.allowToCache && The<Files>().Has(wanted.localPath)) {
        DebugLog::Log("Load From cached and not load content: {}", wanted.localPath);
        co_yield HttpProgress{1};
        co_yield HttpResponse{.isCached = true};
        co_return;
    }
    for (Routine fetch = Fetch(wanted); fetch.Step();) {
        if (!fetch.As<HttpError>() || wanted.backupUrl.empty()) {
            co_yield fetch.Value();
            continue;
        }
        const std::string name =
            wanted.eventName.empty() ? fs::path(wanted.localPath).filename().string() : wanted.eventName;
        AnalyticsEventHub::GameEvents.OnSongDataFromBackup(name);
        DebugLog::Log("START TO DOWNLOAD FILE WITH BACKUP URL: {}", wanted.backupUrl);
        wanted.fileUrl = std::exchange(wanted.backupUrl, "");
        fetch = Download(wanted);
    }
}

Routine AssetClient::Fetch(AssetDownload wanted) {
    const std::string& url = wanted.fileUrl;
    const double start = The<Clock>().Real();
    const TemporaryDownload aside;
    for (Routine request = httpClient->GetFile(url, aside.file); request.Step();) {
        const auto* response = request.As<HttpResponse>();
        if (!response) {
            if (const auto* error = request.As<HttpError>()) LogError("{}: {}", url, error->message);
            co_yield request.Value();
            continue;
        }
        std::string fault;
        if (response->size == 0) fault = "Empty downloaded file";
        else if (wanted.check && !wanted.check(aside.file)) fault = "The downloaded file can't be used";
        else if (!aside.MoveTo(wanted.localPath)) fault = "The downloaded file can't be kept";
        if (fault.empty()) {
            NoteDownload(wanted, response->size, The<Clock>().Real() - start);
            co_yield *response;
        } else {
            LogError("{}: {}", fault, url);
            co_yield HttpError{fault + "!", true};
        }
    }
}

void AssetClient::Download(AssetDownload wanted, Callback<bool> onSuccessWithCached, Callback<> onFailed,
                           Callback<float> onProgress) {
    LogInfo("START TO DOWNLOAD FILE: {}, {}", wanted.fileUrl, wanted.allowToCache ? "True" : "False");
    if (wanted.allowToCache && The<Files>().Has(wanted.localPath)) {
        LogInfo("LOAD FILE FROM CACHE: {}", wanted.localPath);
        return onSuccessWithCached(true);
    }
    wanted.isTimed = false;
    host->StartRoutine(
        Run(Download(std::move(wanted)), std::move(onSuccessWithCached), std::move(onFailed), std::move(onProgress)));
}

Routine AssetClient::Run(Routine download, Callback<bool> onSuccessWithCached, Callback<> onFailed,
                         Callback<float> onProgress) {
    while (download.Step()) {
        if (const auto* progress = download.As<HttpProgress>()) onProgress(progress->progress);
        if (download.As<HttpResponse>()) onSuccessWithCached(false);
        if (download.As<HttpError>()) onFailed();
        co_yield NextFrame();
    }
}

}
