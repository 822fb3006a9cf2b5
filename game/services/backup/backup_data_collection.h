#pragma once
#include "game/core/backup_data.h"
#include "game/services/cloud/extended_request.h"

namespace turnsong {

// All that a player has won and chosen, on its way into the cloud. It also holds what was moved there before and never came
// back, so a new backup can take the place of the old one.
class BackupDataCollection : public ExtendedRequest {
public:
    BackupDataCollection() = default;
    explicit BackupDataCollection(std::string id) : backupDataId(std::move(id)) {}

    void Collect();                  // as it stands now
    void DeleteBackedUpKeys() const; // but for values that have changed since
    const std::vector<BackupData>& Values() const { return backupDatas; }

private:
    void Gather();
    void AddMovedAway();

    std::vector<BackupData> backupDatas;
    std::string backupDataId;
    std::vector<BackupData> here; // of them, what stands on this device

    FIELDS(BackupDataCollection, ExtendedRequest, backupDatas, backupDataId)
};

// What this device has moved into the cloud, until it is back. It keeps a copy, in case that the service is gone.
namespace MovedAway {

std::vector<BackupData> Read();
void Write(const std::vector<BackupData>&);
void Forget();

}

}
