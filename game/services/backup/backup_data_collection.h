#pragma once
#include "game/core/backup_data.h"
#include "game/services/cloud/extended_request.h"

namespace turnsong {

// The request that uploads a player's progress and settings. It also contains the values that an earlier backup has
// moved to the cloud and that were never restored. So the new backup can replace the old one.
class BackupDataCollection : public ExtendedRequest {
public:
    BackupDataCollection() = default;
    explicit BackupDataCollection(std::string id) : backupDataId(std::move(id)) {}

    void Collect();                  // reads the current values
    void DeleteBackedUpKeys() const; // keeps values that have changed since Collect
    const std::vector<BackupData>& Values() const { return backupDatas; }

private:
    void Gather();
    void AddMovedAway();

    std::vector<BackupData> backupDatas;
    std::string backupDataId;
    std::vector<BackupData> valuesOnDevice; // without those that an earlier backup has moved to the cloud

    FIELDS(BackupDataCollection, ExtendedRequest, backupDatas, backupDataId)
};

// A local copy of the values that this device has moved to the cloud, in case the service disappears. It is deleted
// once they are restored.
namespace MovedAway {

std::vector<BackupData> Read();
void Write(const std::vector<BackupData>&);
void Forget();

}

}
