#pragma once
#include "engine/base/service.h"
#include "engine/store/settings.h"
#include "game/core/backup_data.h"
#include <optional>
#include <string>
#include <vector>

namespace turnsong {

// A group of stored values that one class looks after. All groups share the key space of the settings store
// and keep nothing in memory.
class ApplicationStorage {
public:
    virtual ~ApplicationStorage() = default;

    static void SetValue(const std::string& key, int value);
    static void SetValue(const std::string& key, float value);
    static void SetValue(const std::string& key, const std::string& value);
    template<class T> static void SetValue(const std::string& key, T value) = delete; // no other kinds

    static int GetTypedValue(const std::string& key, int otherwise) { return The<Settings>().GetInt(key, otherwise); }
    static float GetTypedValue(const std::string& key, float otherwise) {
        return The<Settings>().GetFloat(key, otherwise);
    }
    static std::string GetTypedValue(const std::string& key, const std::string& otherwise) {
        return The<Settings>().GetText(key, otherwise);
    }

    static void DeleteValue(const std::string& key) { The<Settings>().Delete(key); }

    // What of this group belongs in the cloud backup, stored or not.
    virtual std::vector<BackupData> GetBackupData() const { return {}; }

    // How a backup holds what stands under a key. None: no backup does.
    static std::optional<TypeCode> KindInBackup(std::string_view key);

    // Any value as text, and back. Only keys that a backup holds are written, and only what can be read: else it is false.
    // An empty text changes nothing, and neither does a whole number that is smaller than the one that stands there.
    static std::string GetValue(const std::string& key, TypeCode);
    static bool SetValueFromText(const std::string& key, const std::string& text, TypeCode);
    // Which text stays where another one comes back: that one, but of performance points the best of both.
    static std::string JoinTexts(const std::string& key, const std::string& here, const std::string& back);

protected:
    using Id = std::string;
};

}
