#pragma once
#include "engine/store/archive.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// The archive that a download has brought; its file stays on the device.
struct DownloaderSuccess {
    Ref<Archive> assetArchive;
};

// Keeps archives of content servers on the device. Each lies at the path of its address, in a folder of their own, and
// is fresh for some hours after it was fetched.
class IFileDownloaderClient {
public:
    virtual ~IFileDownloaderClient() = default;

    // From the device while it is fresh there, else from the server. Hands on HttpProgress, and at the end a
    // DownloaderSuccess or an HttpError.
    virtual Routine DownloadBundle(std::string fileUrl, int numCachedHours) = 0;
    virtual Routine LoadCachedBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours) = 0; // asks nobody

    virtual bool IsDownloaded(const std::string& url, int numCachedHours) const = 0; // it is there, and fresh
    virtual bool DeleteFile(const std::string& url) = 0;                // false: there was none, or it can't be deleted
    virtual std::string GetLocalPath(const std::string& url) const = 0; // within the player's data folder; empty: nowhere
};

class FileDownloaderClient : public ServiceClient, public IFileDownloaderClient {
public:
    using ServiceClient::ServiceClient;

    Routine DownloadBundle(std::string fileUrl, int numCachedHours) override;
    Routine LoadCachedBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours) override;
    bool IsDownloaded(const std::string& url, int numCachedHours) const override;
    bool DeleteFile(const std::string& url) override;
    std::string GetLocalPath(const std::string& url) const override;
};

}
