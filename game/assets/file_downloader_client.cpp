#include "game/assets/file_downloader_client.h"
#include "engine/base/log.h"
#include "game/assets/asset_bundle_center.h"
#include "game/assets/asset_client.h"
#include "game/core/download_folders.h"
#include "game/core/storage_registry.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

SERVICE_CLIENT(IFileDownloaderClient, FileDownloaderClient)

namespace {

using DownloadFolders::COSMETICS;

CachedAssetStorage& Stamps() { return StorageRegistry::Instance().GetCachedAssetStorage(); }

// A server can have files at both "skins" and "skins/coral". On a disk, "skins" can't be both a file and a folder, so
// the one that is downloaded later gets a "+" after its name.
std::string FreePath(const std::string& path) {
    std::string local = COSMETICS;
    for (const std::string_view part : Split(path, "/")) {
        local += "/" + std::string(part);
        const bool isFile = part.data() + part.size() == path.data() + path.size();
        const auto place = The<Files>().Find(local);
        if (place && (isFile ? std::filesystem::is_directory(*place) : std::filesystem::is_regular_file(*place)))
            local += '+';
    }
    return local;
}

DownloaderSuccess Open(const std::string& localPath) {
    return {AssetBundleCenter::Instance().LoadLocalAssetBundle(localPath, false)};
}

}

// "https://cdn.example.com/a/b?c" -> "Files/a/b". Empty if the path would lead out of the folder.
std::string FileDownloaderClient::GetLocalPath(const std::string& url) const {
    const std::size_t scheme = url.find("://");
    const std::size_t slash = scheme == url.npos ? url.npos : url.find('/', scheme + 3);
    if (slash == url.npos) return "";
    const std::string path = url.substr(slash + 1, url.find_first_of("?#", slash) - slash - 1);
    const bool isInside = !path.empty() && !path.ends_with('/') && Files(COSMETICS).Find(path);
    return isInside ? FreePath(path) : "";
}

bool FileDownloaderClient::IsDownloaded(const std::string& url, int numCachedHours) const {
    return !Stamps().IsExpired(url, numCachedHours) && The<Files>().Has(GetLocalPath(url));
}

Routine FileDownloaderClient::DownloadBundle(std::string fileUrl, int numCachedHours) {
    const std::string localPath = GetLocalPath(fileUrl);
    if (IsDownloaded(fileUrl, numCachedHours)) {
        co_yield Open(localPath);
        co_return;
    }
    const AssetDownload wanted{.fileUrl = fileUrl, .localPath = localPath, .allowToCache = false, .isTimed = false};
    for (Routine download = ApplicationClient::Get<IAssetClient>().Download(wanted); download.Step();) {
        if (download.As<HttpResponse>()) {
            Stamps().SetCacheTime(The<Clock>().UtcNow(), fileUrl);
            AssetBundleCenter::Instance().Forget(localPath); // an older file of that name may be open
            co_yield Open(localPath);
        } else co_yield download.Value();
    }
}

Routine FileDownloaderClient::LoadCachedBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours) {
    const std::string localPath = GetLocalPath(fileUrl);
    const bool isThere = ignoreCacheExpired ? The<Files>().Has(localPath) : IsDownloaded(fileUrl, numCachedHours);
    if (isThere) co_yield Open(localPath);
    else co_yield HttpError{"Empty downloaded file!"};
}

bool FileDownloaderClient::DeleteFile(const std::string& url) {
    LogInfo("Delete file from url: {}", url);
    if (url.empty()) return true;
    const std::string localPath = GetLocalPath(url);
    if (!The<Files>().Has(localPath)) return false;
    const bool isDeleted = The<Files>().Delete(localPath);
    if (isDeleted) LogInfo("Deleted!!!");
    else LogError("Can't delete {}", localPath);
    return isDeleted;
}

}
