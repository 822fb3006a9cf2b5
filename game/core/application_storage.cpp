#include "game/core/application_storage.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "game/core/player_data_store.h"
#include "game/core/player_pp_list.h"
#include "game/core/player_storage.h"
#include <array>
#include <charconv>
#include <limits>

namespace turnsong {

namespace {

bool IsWhole(TypeCode code) { return code == TypeCode::Int16 || code == TypeCode::Int32 || code == TypeCode::Int64; }

void LogKind(const char* name, TypeCode code) { LogInfo("typecode: {}, {}", name, int(code)); }

// Writes a number with up to seven significant digits, such as "0.1" or "2.5E+07".
std::string ShowSingle(float value) {
    std::array<char, 32> buffer;
    const auto end =
        std::to_chars(buffer.data(), buffer.data() + buffer.size(), double(value), std::chars_format::general, 7).ptr;
    return ToUpper({buffer.data(), end});
}

// All keys that backups contain. A restore writes no others.
constexpr StoredKey BACKED_UP[] = {
    PlayerDataStore::GetCoins,        PlayerDataStore::SongUnlock,
    PlayerDataStore::HighScore,       PlayerDataStore::IsWeekUnlocked,
    PlayerDataStore::IsWeekCompleted, PlayerDataStore::IsResourceUnlocked,
    PlayerDataStore::NoteRed,         PlayerDataStore::NoteGreen,
    PlayerDataStore::NoteBlue,        PlayerStorage::InUse,
    PlayerStorage::WeekUnlock,        PlayerStorage::NoteUpWeekUnlock,
    PlayerStorage::GetPlayerName,     PlayerStorage::GetPlayerAvatarId,
    PlayerStorage::BoardPlayerId,     PlayerDataStore::PlayerPPList,
    PlayerDataStore::GetCurrentGunId, PlayerDataStore::IsCharacterUnlocked,
    PlayerDataStore::OldSongUnlock,   PlayerDataStore::OldHighScore,
};

bool IsBackedUp(std::string_view key, TypeCode code) {
    const TypeCode kind = IsWhole(code) ? TypeCode::Int32 : code == TypeCode::Single ? code : TypeCode::String;
    return std::ranges::any_of(BACKED_UP, [&](const StoredKey& one) { return one.Fits(key, kind); });
}

// Stores the number, unless a larger one is already stored. A default that is larger doesn't prevent this.
bool WriteWhole(const std::string& key, const std::string& text) {
    const auto value = ReadInteger(text);
    if (!value || *value != int(*value)) return false;
    The<Settings>().SetInt(key, std::max(int(*value), The<Settings>().GetInt(key, std::numeric_limits<int>::min())));
    return true;
}

bool WriteSingle(const std::string& key, const std::string& text) {
    const auto value = ReadNumber(text);
    if (!value || std::abs(*value) > std::numeric_limits<float>::max()) return false;
    The<Settings>().SetFloat(key, float(*value));
    return true;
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

std::optional<TypeCode> ApplicationStorage::KindInBackup(std::string_view key) {
    const auto one =
        std::ranges::find_if(BACKED_UP, [&](const StoredKey& stored) { return stored.Fits(key, stored.kind); });
    return one == std::end(BACKED_UP) ? std::nullopt : std::optional(one->kind);
}

bool ApplicationStorage::SetValueFromText(const std::string& key, const std::string& text, TypeCode code) {
    if (!IsBackedUp(key, code)) {
        LogError("A backup held \"{}\", which is no key of a backup", key);
        return false;
    }
    if (text.empty()) return true;
    if (!IsWhole(code) && code != TypeCode::Single) {
        The<Settings>().SetText(key, JoinTexts(key, The<Settings>().GetText(key), text));
        return true;
    }
    const bool isRead = IsWhole(code) ? WriteWhole(key, text) : WriteSingle(key, text);
    if (!isRead) LogError("A backup held \"{}\" for {}, which can't be read", text, key);
    return isRead;
}

std::string ApplicationStorage::JoinTexts(const std::string& key, const std::string& here, const std::string& back) {
    if (here.empty() || !PlayerDataStore::PlayerPPList.Fits(key, TypeCode::String)) return back;
    ListPlayerPPData best = ListPlayerPPData::Read(back);
    for (const auto& [songId, pp] : ListPlayerPPData::Read(here).listPlayerPP) best.Enter(songId, pp);
    return WriteJson(best);
}

// ---- values of a backup

BackupData BackupData::Create(const std::string& key, TypeCode code) {
    if (key.empty() || !The<Settings>().Has(key)) return {};
    return {ApplicationStorage::GetValue(key, code), key, int(code)};
}

bool BackupData::Restore() const { return ApplicationStorage::SetValueFromText(key, data, TypeCode(typeCode)); }

void BackupData::Delete() const { ApplicationStorage::DeleteValue(key); }

}
