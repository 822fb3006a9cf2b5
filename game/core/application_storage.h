#pragma once
#include "engine/base/service.h"
#include "engine/store/settings.h"
#include "game/core/backup_data.h"
#include <optional>
#include <string>
#include <vector>

namespace turnsong {

// Base class for a group of stored values. All groups share the key space of the settings store, and have no copies of
// their values in memory.
class ApplicationStorage {
public:
    virtual ~ApplicationStorage() = default;

    static void SetValue(const std::string& key, int value);
    static void SetValue(const std::string& key, float value);
    static void SetValue(const std::string& key, const std::string& value);
    template<class T> static void SetValue(const std::string& key, T value) = delete; // no other types

    static int GetTypedValue(const std::string& key, int otherwise) { return The<Settings>().GetInt(key, otherwise); }
    static float GetTypedValue(const std::string& key, float otherwise) {
        return The<Settings>().GetFloat(key, otherwise);
    }
    static std::string GetTypedValue(const std::string& key, const std::string& otherwise) {
        return The<Settings>().GetText(key, otherwise);
    }

    static void DeleteValue(const std::string& key) { The<Settings>().Delete(key); }

    // The values of this group that belong in the cloud backup. Those that aren't stored have an empty entry.
    virtual std::vector<BackupData> GetBackupData() const { return {}; }

    // The type that a key's value has in backups; nothing if backups don't contain this key.
    static std::optional<TypeCode> KindInBackup(std::string_view key);

    // GetValue converts a stored value to text, and SetValueFromText stores it again. SetValueFromText returns false,
    // and writes nothing, if backups don't contain this key or the text can't be read. An empty text changes nothing,
    // and neither does an integer that is smaller than the stored one.
    static std::string GetValue(const std::string& key, TypeCode);
    static bool SetValueFromText(const std::string& key, const std::string& text, TypeCode);
    // Merges a stored text with one from a backup: returns the one from the backup or, for performance points, the best
    // of both lists.
    static std::string JoinTexts(const std::string& key, const std::string& here, const std::string& back);

protected:
    using Id = std::string;
};

}
