#pragma once
#include "engine/base/clock.h"
#include "game/core/application_storage.h"
#include "game/core/stored.h"

namespace turnsong {

// The player's profile: what is in use, name and avatar, how far the story is open, when downloads were made.
class PlayerStorage : public ApplicationStorage {
public:
    // The id of what the player chose of a kind; see resource_families.h.
    static constexpr Stored<std::string, std::string> InUse{"{}InUseCharacter"};
    void ResetInUseCharacters(); // all three singers

    // ---- the furthest week open, of the story or of the week event being played
    static constexpr Stored<int, Id> WeekUnlock{"{}current-week-unlock"};
    static constexpr Stored<int, Id> NoteUpWeekUnlock{"current-week-unlock_{}note-up"};
    int GetWeekUnlock() const { return WeekUnlock(EventId()); }
    void SetWeekUnlock(int week) { WeekUnlock.Set(EventId(), week); }
    int GetNoteUpWeekUnlock() const { return NoteUpWeekUnlock(EventId()); }
    void SetNoteUpWeekUnlock(int week) { NoteUpWeekUnlock.Set(EventId(), week); }

    // ---- profile
    static constexpr const char* NoName = "Anonymous";
    static constexpr Stored<std::string> GetPlayerName{"PlayerNameKey", NoName};
    static constexpr StoredWriter SetPlayerName{GetPlayerName};
    bool HasPlayerName() const { return GetPlayerName() != NoName; }
    static constexpr Stored<std::string> GetPlayerAvatarId{"PlayerAvatarIdKey"};
    static constexpr StoredWriter SetPlayerAvatarId{GetPlayerAvatarId};
    static constexpr Stored<int> GetPlayerAvatarNumber{"PlayerAvatarKey"};
    static constexpr StoredWriter SetPlayerAvatarNumber{GetPlayerAvatarNumber};
    // Random ones, made at the first call and kept. Whoever reads a board sees the second one of those on it.
    std::string GetBackupDataId();
    std::string GetBoardPlayerId();
    static constexpr Stored<std::string> BoardPlayerId{"BoardPlayerIdKey"};
    static constexpr Stored<std::string> MovedAway{"MovedAwayKey"}; // a copy of what is only in the cloud

    // ---- local times of downloads; Date() makes one expire at once
    bool IsSongDataExpired() const;
    void SetSongDataCachedTime(Date);
    bool IsSongDataAdsExpired() const;
    void SetSongDataAdsCachedTime(Date);
    bool IsSongAssetExpired(const std::string& songId) const; // not while its time is unknown
    void SetSongAssetCachedTime(const std::string& songId, Date);
    void DeleteSongAssetCachedTime(const std::string& songId);

    std::vector<BackupData> GetBackupData() const override;

private:
    static std::string EventId();
};

}
