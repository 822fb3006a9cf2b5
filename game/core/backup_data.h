#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// The type of a stored value. These numbers are part of backups.
enum class TypeCode { Int16 = 7, UInt16, Int32, UInt32, Int64, UInt64, Single, String = 18 };

// One stored value in a cloud backup.
struct BackupData {
    std::string data; // the value as text
    std::string key;  // empty if the value isn't stored
    int typeCode = int(TypeCode::String);

    static BackupData Create(const std::string& key, TypeCode);
    bool IsEmpty() const { return key.empty(); }

    // Stores the value again, unless a larger integer is stored already. Logs an error and returns false if the value
    // can't be read, or if backups don't contain its key.
    bool Restore() const;
    void Delete() const;

    FIELDS(BackupData, NoBase, data, key, typeCode)
};

struct RestoreDataResponse {
    std::vector<BackupData> backupDatas;

    FIELDS(RestoreDataResponse, NoBase, backupDatas)
};

}
