#pragma once
#include "game/core/stored.h"

namespace turnsong {

// The switches among the player's options, with what they are until he touches them.
//     if (PlayerSwitches::isVibration()) ...      PlayerSwitches::isVibration.Set(false);
// The other options of the settings screen stand in SettingController, which has these too.
struct PlayerSwitches {
    static constexpr Stored<bool> isSfxOn{"isSfxOn", true}, isBgMusicOn{"isBgMusicOn", true};
    static constexpr Stored<bool> isVibration{"isVibration", true}, IsGunSFXOn{"isGunSFXOn", true};
    static constexpr Stored<bool> isDisplayOpNote{"isDisplayOpNote", true}; // the opponent's notes
    static constexpr Stored<bool> IsShowHUD{"is_show_hud", true};           // without it, no other display
    static constexpr Stored<bool> IsShowRating{"is_show_rating", true}, IsShowCombo{"is_show_combo", true};
    static constexpr Stored<bool> IsShowFPS{"is_show_fps", true}, IsShowSongLength{"is_show_song_length", true};
    static constexpr Stored<bool> IsShowNoteSplash{"is_show_note_splash", true};
    static constexpr Stored<bool> isFlashLightEnable{"IsFlashLightEnable", true, Saving::AtOnce};
    static constexpr Stored<bool> IsCombineNote{"is_combine_note", true, Saving::AtOnce}; // that lie close together
    static constexpr Stored<bool> TapAreaTransparentEnabled{"tap_area_transparent", true};
    static constexpr Stored<bool> MultiNoteHitEffectEnable{"multi_note_hit_effect", true};
    static constexpr Stored<bool> HasWirelessHeadphones{"has_wireless_headphones"}; // a phone would know it by itself
};

}
