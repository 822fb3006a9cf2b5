#pragma once
#include "engine/store/archive.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// A downloaded archive. Its file stays on the device.
struct DownloaderSuccess {
    Ref<Archive> assetArchive;
};

// Downloads archives from content servers and caches them in a folder of their own, under the path of their URL. A file
// is fresh for some hours after its download.
class IFileDownloaderClient {
public:
    virtual ~IFileDownloaderClient() = default;

    // Uses the cached file if it is fresh, and otherwise downloads it. Yields HttpProgress, and at the end a
    // DownloaderSuccess or an HttpError.
    virtual Routine DownloadBundle(std::string fileUrl, int numCachedHours) = 0;

    // Yields the same, but never downloads. An expired file counts as missing, unless ignoreCacheExpired is set.
    virtual Routine LoadCachedBundle(std::string fileUrl, bool ignoreCacheExpired, int numCachedHours) = 0;

    virtual bool IsDownloaded(const std::string& url, int numCachedHours) const = 0; // it is cached, and fresh
    virtual bool DeleteFile(const std::string& url) = 0;                // false if it doesn't exist or can't be deleted
    virtual std::string GetLocalPath(const std::string& url) const = 0; // in the data folder; empty for unusable URLs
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
