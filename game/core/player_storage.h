#pragma once
#include "engine/base/clock.h"
#include "game/core/application_storage.h"

namespace turnsong {

// The player's profile: what is in use, name and avatar, how far the story is open, when downloads were made.
// The selection screens write what is in use themselves, under the prefix of its family + "InUseCharacter".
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
    std::string GetInUseMap() const { return InUse("MAP-", DefaultMapId); }
    std::string GetInUseNote() const { return InUse("NOTE-", DefaultNoteId); }
    std::string GetInUseBoyfriend() const { return InUse("", DefaultBoyfriendId); }
    std::string GetInUseOpponent() const { return InUse("OP-", DefaultOpponentId); }
    std::string GetInUseGirlfriend() const { return InUse("GF-", DefaultGirlfriendId); }
    std::string GetInUseHealthBar() const { return InUse("healthbar-", DefaultHealthBarId); }
    std::string GetInUseTouchEffect() const { return InUse("toucheffect-", DefaultTouchEffectId); }
    std::string GetInUseComboText() const { return InUse("combotext-", DefaultComboTextId); }
    std::string GetInUseCountDown() const { return InUse("countdown-", DefaultCountDownId); }
    bool HasCustomNote() const { return GetInUseNote() != DefaultNoteId; }
    bool HasCustomBoyfriend() const { return GetInUseBoyfriend() != DefaultBoyfriendId; }
    bool HasCustomOpponent() const { return GetInUseOpponent() != DefaultOpponentId; }
    bool HasCustomGirlfriend() const { return GetInUseGirlfriend() != DefaultGirlfriendId; }
    bool HasCustomHealthBar() const { return GetInUseHealthBar() != DefaultHealthBarId; }
    bool HasCustomTouchEffect() const { return GetInUseTouchEffect() != DefaultTouchEffectId; }
    bool HasCustomComboText() const { return GetInUseComboText() != DefaultComboTextId; }
    bool HasCustomCountDown() const { return GetInUseCountDown() != DefaultCountDownId; }
    void DeleteInUseMap() { DeleteValue("MAP-InUseCharacter"); }
    void ResetInUseCharacters(); // all three singers

    // ---- the furthest week open, of the story or of the week event being played
    int GetWeekUnlock() const;
    void SetWeekUnlock(int week);
    int GetNoteUpWeekUnlock() const;
    void SetNoteUpWeekUnlock(int week);

    // ---- profile
    std::string GetPlayerName() const { return GetTypedValue("PlayerNameKey", std::string(NoName)); }
    void SetPlayerName(const std::string& name) { SetValue("PlayerNameKey", name); }
    bool HasPlayerName() const { return GetPlayerName() != NoName; }
    std::string GetPlayerAvatarId() const { return GetTypedValue("PlayerAvatarIdKey", std::string()); }
    void SetPlayerAvatarId(const std::string& iconName) { SetValue("PlayerAvatarIdKey", iconName); }
    int GetPlayerAvatarNumber() const { return GetTypedValue("PlayerAvatarKey", 0); }
    void SetPlayerAvatarNumber(int number) { SetValue("PlayerAvatarKey", number); }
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
    static constexpr const char* NoName = "Anonymous";

    static std::string InUse(const std::string& prefix, const std::string& otherwise) {
        return GetTypedValue(prefix + "InUseCharacter", otherwise);
    }
};

}
