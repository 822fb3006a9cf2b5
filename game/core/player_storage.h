#pragma once
#include "engine/base/clock.h"
#include "game/core/application_storage.h"
#include "game/core/stored.h"

namespace turnsong {

// The player's profile: what is in use, name and avatar, how far the story is open, when downloads were made.
// The selection screens write what is in use themselves: InUse.Set("GF-", id)
class PlayerStorage : public ApplicationStorage {
public:
    static constexpr const char* DefaultMapId = "default-map";
    static constexpr const char* DefaultNoteId = "default-note";
    static constexpr const char* DefaultBoyfriendId = "default-bf";
    static constexpr const char* DefaultOpponentId = "default-op";
    static constexpr const char* DefaultGirlfriendId = "default-gf";
    static constexpr const char* DefaultHealthBarId = "default-health-bar";
    static constexpr const char* DefaultTouchEffectId = "default-touch-effect";
    static constexpr const char* DefaultComboTextId = "default-combo-text";
    static constexpr const char* DefaultCountDownId = "default-count-down-start-game";

    // ---- in use, or the default
    static constexpr Stored<std::string, std::string> InUse{"{}InUseCharacter"}; // of any family
    static constexpr Stored<std::string> GetInUseMap{"MAP-InUseCharacter", DefaultMapId};
    static constexpr Stored<std::string> GetInUseNote{"NOTE-InUseCharacter", DefaultNoteId};
    static constexpr Stored<std::string> GetInUseBoyfriend{"InUseCharacter", DefaultBoyfriendId};
    static constexpr Stored<std::string> GetInUseOpponent{"OP-InUseCharacter", DefaultOpponentId};
    static constexpr Stored<std::string> GetInUseGirlfriend{"GF-InUseCharacter", DefaultGirlfriendId};
    static constexpr Stored<std::string> GetInUseHealthBar{"healthbar-InUseCharacter", DefaultHealthBarId};
    static constexpr Stored<std::string> GetInUseTouchEffect{"toucheffect-InUseCharacter", DefaultTouchEffectId};
    static constexpr Stored<std::string> GetInUseComboText{"combotext-InUseCharacter", DefaultComboTextId};
    static constexpr Stored<std::string> GetInUseCountDown{"countdown-InUseCharacter", DefaultCountDownId};
    bool HasCustomNote() const { return GetInUseNote() != DefaultNoteId; }
    bool HasCustomBoyfriend() const { return GetInUseBoyfriend() != DefaultBoyfriendId; }
    bool HasCustomOpponent() const { return GetInUseOpponent() != DefaultOpponentId; }
    bool HasCustomGirlfriend() const { return GetInUseGirlfriend() != DefaultGirlfriendId; }
    bool HasCustomHealthBar() const { return GetInUseHealthBar() != DefaultHealthBarId; }
    bool HasCustomTouchEffect() const { return GetInUseTouchEffect() != DefaultTouchEffectId; }
    bool HasCustomComboText() const { return GetInUseComboText() != DefaultComboTextId; }
    bool HasCustomCountDown() const { return GetInUseCountDown() != DefaultCountDownId; }
    void DeleteInUseMap() { GetInUseMap.Delete(); }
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
    std::string GetBackupDataId(); // made at the first call, and kept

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
