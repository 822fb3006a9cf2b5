#pragma once
#include "game/services/cloud/service_client.h"
#include <filesystem>

namespace turnsong {

// One file that is to be brought to the device.
struct AssetDownload {
    using Check = bool (*)(const std::filesystem::path& file);
    static bool IsArchive(const std::filesystem::path& file);

    std::string fileUrl;
    std::string localPath;    // within the player's data folder
    bool allowToCache = true; // a file that is there already will do
    std::string backupUrl;    // tried once when the first address fails
    Check check = IsArchive;  // whether what came is any good; none: whatever it is
    std::string eventName;    // of the file, in the log of events; else its own name
};

// Brings files of content servers to the device. A file takes its name when all of it is there and was found good: until
// then, and when it can't be had, an older one stays in its place.
class IAssetClient {
public:
    virtual ~IAssetClient() = default;

    // Begins at once, and ends in one of the first two. They hear whether the file was there already.
    virtual void Download(AssetDownload, Callback<bool> onSuccessWithCached, Callback<> onFailed,
                          Callback<float> onProgress) = 0;

    // A download for who steps it: HttpProgress on the way, and at the end an HttpResponse without data, or an HttpError.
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
    Routine Fetch(std::string url, AssetDownload);
};

}
