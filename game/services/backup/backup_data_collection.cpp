#include "game/services/backup/backup_data_collection.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include <unordered_map>
#include <unordered_set>

namespace turnsong {

REGISTER(BackupDataCollection)

void BackupDataCollection::Collect() {
    Gather();
    backupDatas = valuesOnDevice;
    AddMovedAway();
}

// Collects the values that the storages list. Then adds all other stored keys that belong in a backup, because the
// storages leave out songs that aren't in the current song list.
void BackupDataCollection::Gather() {
    std::unordered_set<std::string> known;
    const auto add = [&](BackupData value) {
        if (!value.IsEmpty() && known.insert(value.key).second) valuesOnDevice.push_back(std::move(value));
    };
    for (const ApplicationStorage* storage : StorageRegistry::Instance().GetAllStorages())
        for (BackupData& value : storage->GetBackupData()) add(std::move(value));
    for (BackupData& value : PlayerDataStore::GetBackupData()) add(std::move(value));
    for (const std::string& key : The<Settings>().Keys())
        if (const auto kind = ApplicationStorage::KindInBackup(key)) add(BackupData::Create(key, *kind));
}

// Adds the values that an earlier backup moved to the cloud, as if they had been restored before this backup.
void BackupDataCollection::AddMovedAway() {
    std::unordered_map<std::string, std::size_t> places;
    for (std::size_t i = 0; i < backupDatas.size(); ++i) places.emplace(backupDatas[i].key, i);
    for (BackupData& moved : MovedAway::Read()) {
        const auto place = places.find(moved.key);
        if (place == places.end()) {
            backupDatas.push_back(std::move(moved));
            continue;
        }
        BackupData& newer = backupDatas[place->second];
        const bool isWhole = newer.typeCode == int(TypeCode::Int32);
        if (!isWhole) newer.data = ApplicationStorage::JoinTexts(newer.key, newer.data, moved.data);
        else if (ReadInteger(newer.data) < ReadInteger(moved.data)) newer = std::move(moved);
    }
}

void BackupDataCollection::DeleteBackedUpKeys() const {
    for (const BackupData& value : valuesOnDevice)
        if (BackupData::Create(value.key, TypeCode(value.typeCode)).data == value.data) value.Delete();
}

// ---- the local copy. Its values stand between separators, because JSON would take much longer to read

static constexpr char endOfValue = '\x1E', endOfPart = '\x1F';

std::vector<BackupData> MovedAway::Read() {
    std::vector<BackupData> values;
    const std::string kept = PlayerStorage::MovedAway();
    for (const std::string_view value : Split(kept, std::string_view(&endOfValue, 1))) {
        const auto parts = Split(value, std::string_view(&endOfPart, 1));
        if (parts.size() != 3) continue; // the empty text after the last separator
        values.push_back({std::string(parts[2]), std::string(parts[0]), int(ReadInteger(parts[1]).value_or(0))});
    }
    return values;
}

void MovedAway::Write(const std::vector<BackupData>& values) {
    std::string kept;
    for (const BackupData& value : values)
        kept += value.key + endOfPart + std::to_string(value.typeCode) + endOfPart + value.data + endOfValue;
    PlayerStorage::MovedAway.Set(kept);
}

void MovedAway::Forget() { PlayerStorage::MovedAway.Delete(); }

}
