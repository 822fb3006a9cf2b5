#pragma once
#include "game/core/backup_data.h"
#include "game/services/cloud/extended_request.h"
#include "game/services/cloud/service_client.h"

namespace turnsong {

// Stores a player's progress in the cloud, where any device can restore it with the backup's id. This makes a backup:
//
//     ApplicationClient::Get<IBackupClient>().Backup(StorageRegistry::Instance().GetPlayerStorage().GetBackupDataId());
class IBackupClient {
public:
    virtual ~IBackupClient() = default;

    // Without callbacks, only copies the progress to the cloud. With a callback, moves it there: after a successful
    // upload the progress is deleted from the device, except for a copy for emergencies (see MovedAway).
    virtual void Backup(const std::string& id, Callback<const GeneralResponse&> onSuccess = {},
                        Callback<> onFailed = {}) = 0;
    // Restores a backup. Whole numbers are only replaced by larger ones, so that the player loses no coins or scores.
    // Other values are replaced, but the two lists of performance points are merged.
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
