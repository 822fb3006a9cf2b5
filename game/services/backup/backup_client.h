#pragma once
#include "game/core/backup_data.h"
#include "game/services/cloud/extended_request.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// Keeps a player's progress in the cloud, under an id that he can use on any device:
//
//     ApplicationClient::Get<IBackupClient>().Backup(StorageRegistry::Instance().GetPlayerStorage().GetBackupDataId());
class IBackupClient {
public:
    virtual ~IBackupClient() = default;

    // Without callbacks it only copies. With any it moves: once the service has all of it, nothing is left on the device.
    virtual void Backup(const std::string& id, Callback<const GeneralResponse&> onSuccess = {},
                        Callback<> onFailed = {}) = 0;
    // Takes nothing away: of two whole numbers the larger stays.
    virtual void Restore(const std::string& id, Callback<> onSuccess, Callback<> onFailed) = 0;
};

class BackupClient : public ServiceClient, public IBackupClient {
public:
    using ServiceClient::ServiceClient;

    void Backup(const std::string& id, Callback<const GeneralResponse&> onSuccess, Callback<> onFailed) override;
    void Restore(const std::string& id, Callback<> onSuccess, Callback<> onFailed) override;

private:
    static bool WriteBack(std::vector<BackupData>, bool isOwn);
};

}
