#include "game/core/application_storage.h"
#include "engine/base/log.h"
#include "game/core/resource_families.h"
#include <array>
#include <charconv>
#include <limits>

namespace turnsong {

namespace {

bool IsWhole(TypeCode code) { return code == TypeCode::Int16 || code == TypeCode::Int32 || code == TypeCode::Int64; }

void LogKind(const char* name, TypeCode code) { LogInfo("typecode: {}, {}", name, int(code)); }

// Seven significant digits: "0.1", "2.5E+07".
std::string ShowSingle(float value) {
    std::array<char, 32> buffer;
    const auto end =
        std::to_chars(buffer.data(), buffer.data() + buffer.size(), double(value), std::chars_format::general, 7).ptr;
    return ToUpper({buffer.data(), end});
}

bool BeginsWithOneOf(std::string_view key, std::initializer_list<std::string_view> beginnings) {
    return std::ranges::any_of(beginnings, [&](std::string_view b) { return key.starts_with(b); });
}

// Whether a backup that this game made can hold the key with a value of this kind.
bool IsBackupKey(std::string_view key, TypeCode code) {
    if (code == TypeCode::Single) return BeginsWithOneOf(key, {"NOTE-Color-R-", "NOTE-Color-G-", "NOTE-Color-B-"});
    if (!IsWhole(code)) {
        return key == "PlayerNameKey" || key == "PlayerAvatarIdKey" ||
               std::ranges::any_of(RESOURCE_FAMILIES, [&](const ResourceFamily& family) {
                   return key.starts_with(family.prefix) && key.substr(family.prefix.size()) == "InUseCharacter";
               });
    }
    return key == "PlayerCoin" || key.ends_with("current-week-unlock") ||
           (key.starts_with("current-week-unlock_") && key.ends_with("note-up")) ||
           BeginsWithOneOf(key, {"unlock_song_", "high_score_", "WeekUnlock-", "WeekComplete-"}) ||
           std::ranges::any_of(RESOURCE_FAMILIES, [&](const ResourceFamily& family) {
               return key.starts_with(family.prefix) && key.substr(family.prefix.size()).starts_with("UnlockCharacter");
           });
}

}

void ApplicationStorage::SetValue(const std::string& key, int value) {
    LogKind("Int32", TypeCode::Int32);
    The<Settings>().SetInt(key, value);
}
void ApplicationStorage::SetValue(const std::string& key, float value) {
    LogKind("Single", TypeCode::Single);
    The<Settings>().SetFloat(key, value);
}
void ApplicationStorage::SetValue(const std::string& key, const std::string& value) {
    LogKind("String", TypeCode::String);
    The<Settings>().SetText(key, value);
}

std::string ApplicationStorage::GetValue(const std::string& key, TypeCode code) {
    if (IsWhole(code)) return std::to_string(GetTypedValue(key, 0));
    if (code == TypeCode::Single) return ShowSingle(GetTypedValue(key, 0.0f));
    return GetTypedValue(key, std::string());
}

void ApplicationStorage::SetValueFromText(const std::string& key, const std::string& text, TypeCode code) {
    if (!IsBackupKey(key, code)) {
        LogError("A backup held \"{}\", which is no key of a backup", key);
        return;
    }
    if (IsWhole(code)) {
        const auto value = ReadWhole(text);
        if (value && *value == int(*value)) return The<Settings>().SetInt(key, int(*value));
    } else if (code == TypeCode::Single) {
        const auto value = ReadNumber(text);
        if (value && std::abs(*value) <= std::numeric_limits<float>::max())
            return The<Settings>().SetFloat(key, float(*value));
    } else {
        return The<Settings>().SetText(key, text);
    }
    LogError("A backup held \"{}\" for {}, which can't be read", text, key);
}

}
