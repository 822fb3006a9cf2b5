#pragma once
#include "game/core/stored.h"

namespace turnsong {

// The player's settings that are on or off, with their defaults.
//     if (PlayerSwitches::isVibration()) ...      PlayerSwitches::isVibration.Set(false);
// SettingController has the player's other settings, and inherits these.
struct PlayerSwitches {
    static constexpr Stored<bool> isSfxOn{"isSfxOn", true}, isBgMusicOn{"isBgMusicOn", true};
    static constexpr Stored<bool> isVibration{"isVibration", true}, IsGunSFXOn{"isGunSFXOn", true};
    // If this is off, the opponent's notes are sung, but not shown. A duel always shows them.
    static constexpr Stored<bool> isDisplayOpNote{"isDisplayOpNote", true};
    // If this is off, rating, combo, FPS and song length are hidden, too.
    static constexpr Stored<bool> IsShowHUD{"is_show_hud", true};
    static constexpr Stored<bool> IsShowRating{"is_show_rating", true}, IsShowCombo{"is_show_combo", true};
    static constexpr Stored<bool> IsShowFPS{"is_show_fps", true}, IsShowSongLength{"is_show_song_length", true};
    static constexpr Stored<bool> IsShowNoteSplash{"is_show_note_splash", true};
    static constexpr Stored<bool> isFlashLightEnable{"IsFlashLightEnable", true, Saving::AtOnce};
    // On easy and normal, reduces the player's chords to two notes.
    static constexpr Stored<bool> IsCombineNote{"is_combine_note", true, Saving::AtOnce};
    static constexpr Stored<bool> TapAreaTransparentEnabled{"tap_area_transparent", true};
    static constexpr Stored<bool> MultiNoteHitEffectEnable{"multi_note_hit_effect", true};
    static constexpr Stored<bool> HasWirelessHeadphones{"has_wireless_headphones"}; // set by the player, not detected
};

}
