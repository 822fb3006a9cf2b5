#pragma once
#include "engine/base/clock.h"
#include "game/core/application_storage.h"
#include "game/core/stored.h"

namespace turnsong {

// The player's profile: chosen items, name and avatar, unlocked weeks, and the times of downloads.
class PlayerStorage : public ApplicationStorage {
public:
    // The id of the item that the player has chosen, for each kind of item; see resource_families.h.
    static constexpr Stored<std::string, std::string> InUse{"{}InUseCharacter"};
    void ResetInUseCharacters(); // goes back to the default singers at all three places on the stage

    // ---- the last unlocked week, of the story or of the current week event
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
    // Random ids, which are created at the first call and then stored. The second one is public: other players receive
    // it with the leaderboards.
    std::string GetBackupDataId();
    std::string GetBoardPlayerId();
    static constexpr Stored<std::string> BoardPlayerId{"BoardPlayerIdKey"};
    static constexpr Stored<std::string> MovedAway{"MovedAwayKey"}; // a copy of values that were moved to the cloud

    // ---- when files were downloaded, in local time. Date() makes a catalogue expire immediately
    bool IsSongDataExpired() const;
    void SetSongDataCachedTime(Date);
    bool IsSongDataAdsExpired() const;
    void SetSongDataAdsCachedTime(Date);
    bool IsSongAssetExpired(const std::string& songId) const; // false if the time of its download was never stored
    void SetSongAssetCachedTime(const std::string& songId, Date);
    void DeleteSongAssetCachedTime(const std::string& songId);

    std::vector<BackupData> GetBackupData() const override;

private:
    static std::string EventId();
};

}
