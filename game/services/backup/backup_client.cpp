#include "game/services/backup/backup_client.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "game/core/storage_registry.h"
#include "game/services/backup/backup_data_collection.h"
#include "game/services/cloud/application_client.h"
#include "game/services/cloud/cloud_service.h"

namespace turnsong {

SERVICE_CLIENT(IBackupClient, BackupClient)

void BackupClient::Backup(const std::string& id, Callback<const GeneralResponse&> onSuccess, Callback<> onFailed) {
    const bool isMoved = onSuccess || onFailed;
    const auto collection = std::make_shared<BackupDataCollection>(id);
    collection->Collect();
    const auto take = [=](const GeneralResponse& response) {
        if (!response.success) return onFailed();
        if (isMoved) {
            const Settings::Group together(The<Settings>());
            collection->DeleteBackedUpKeys();
            MovedAway::Write(collection->Values());
        }
        onSuccess(response);
    };
    const CloudService service = CloudService::Find("clientData");
    SendRequest<GeneralResponse>(httpClient->Post(service.address + "/backup", *collection, service.Headers()),
                                 {ForEver(), take}, onFailed);
}

void BackupClient::Restore(const std::string& id, Callback<> onSuccess, Callback<> onFailed) {
    const bool isOwn =
        ToLower(std::string(Trim(id))) == StorageRegistry::Instance().GetPlayerStorage().GetBackupDataId();
    const auto take = [=](const std::vector<BackupData>& values) {
        WriteBack(values, isOwn) ? onSuccess() : onFailed();
    };
    const CloudService service = CloudService::Find("clientData");
    const HttpPairs queries{{"backupDataId", id}, {"deviceId", The<Device>().id}, {"os", "android"}};
    SendRequest<RestoreDataResponse>(
        httpClient->Get(service.address + "/restore", service.Headers(), queries),
        {ForEver(), [take](const RestoreDataResponse& response) { take(response.backupDatas); }},
        {ForEver(), [take] { take({}); }});
}

// Returns false if no value could be restored. If the backup was made on this device, also restores the local copy,
// because the service may have lost some or all of the data. The copy is then deleted.
bool BackupClient::WriteBack(std::vector<BackupData> values, bool isOwn) {
    const Settings::Group together(The<Settings>());
    if (isOwn) std::ranges::move(MovedAway::Read(), std::back_inserter(values));
    const bool isBack = std::ranges::count_if(values, &BackupData::Restore) > 0;
    if (isBack && isOwn) MovedAway::Forget();
    return isBack;
}

}
