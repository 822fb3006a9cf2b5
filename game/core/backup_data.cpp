#include "game/core/backup_data.h"
#include "engine/base/register.h"
#include "game/core/application_storage.h"

namespace turnsong {

REGISTER(BackupData)
REGISTER(RestoreDataResponse)

BackupData BackupData::Create(const std::string& key, TypeCode code) {
    if (key.empty() || !The<Settings>().Has(key)) return {};
    return {ApplicationStorage::GetValue(key, code), key, int(code)};
}

void BackupData::Restore() const {
    if (!data.empty()) ApplicationStorage::SetValueFromText(key, data, TypeCode(typeCode));
}

void BackupData::Delete() const { ApplicationStorage::DeleteValue(key); }

}
