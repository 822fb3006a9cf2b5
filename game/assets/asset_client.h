#pragma once
#include "game/services/cloud/service_client.h"
#include <filesystem>

namespace turnsong {

// A request for IAssetClient to download a file.
struct AssetDownload {
    using Check = bool (*)(const std::filesystem::path& file);
    static bool IsArchive(const std::filesystem::path& file);

    std::string fileUrl;
    std::string localPath;    // within the player's data folder
    bool allowToCache = true; // if the file exists already, don't download it again
    std::string backupUrl;    // tried once if fileUrl fails; empty for none
    Check check = IsArchive;  // returns whether the downloaded file is usable; null accepts any file
    std::string eventName;    // names the file in analytics events; if empty, they use the file name of localPath
    bool isTimed = true;      // sends an analytics event with the size and duration of the download
};

// Downloads files from content servers. A file gets its final name only once it is complete and has passed its check.
// Until then, and if the download fails, an older file stays in place.
class IAssetClient {
public:
    virtual ~IAssetClient() = default;

    // Starts immediately. At the end it calls onSuccessWithCached, with true if the file already existed, or onFailed.
    // These downloads are never timed.
    virtual void Download(AssetDownload, Callback<bool> onSuccessWithCached, Callback<> onFailed,
                          Callback<float> onProgress) = 0;

    // For callers that step the download themselves. Yields HttpProgress, and at the end an HttpResponse without data
    // or an HttpError.
    virtual Routine Download(AssetDownload) = 0;
};

class AssetClient : public ServiceClient, public IAssetClient {
public:
    explicit AssetClient(Component& host);

    void Download(AssetDownload, Callback<bool> onSuccessWithCached, Callback<> onFailed,
                  Callback<float> onProgress) override;
    Routine Download(AssetDownload) override;

private:
    Routine Run(Routine download, Callback<bool> onSuccessWithCached, Callback<> onFailed, Callback<float> onProgress);
    Routine Fetch(AssetDownload);
};

}
