#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// How a stored value is read and written. The numbers travel in backups.
enum class TypeCode { Int16 = 7, UInt16, Int32, UInt32, Int64, UInt64, Single, String = 18 };

// One stored value as it travels to and from the cloud backup.
struct BackupData {
    std::string data; // the value as text
    std::string key;  // empty: stands for one that isn't stored
    int typeCode = int(TypeCode::String);

    static BackupData Create(const std::string& key, TypeCode);
    bool IsEmpty() const { return key.empty(); }

    // Writes the value back, unless a larger whole number stands there. One that can't be read, or that no backup holds, is
    // passed over with a log line: then it is false.
    bool Restore() const;
    void Delete() const;

    FIELDS(BackupData, NoBase, data, key, typeCode)
};

// The answer to a restore request.
struct RestoreDataResponse {
    std::vector<BackupData> backupDatas;

    FIELDS(RestoreDataResponse, NoBase, backupDatas)
};

}
