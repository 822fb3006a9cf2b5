#pragma once

namespace turnsong {

// A switch among the player's options. It is on until it was switched off.
//     if (PlayerSwitches::isVibration()) ...      PlayerSwitches::isVibration.Set(false);
struct StoredSwitch {
    const char* key;
    bool isSavedAtOnce = false;

    bool operator()() const;
    void Set(bool isOn) const;
};

// All of them. The other options of the settings screen stand in SettingController, which has these too.
struct PlayerSwitches {
    static constexpr StoredSwitch isSfxOn{"isSfxOn"}, isBgMusicOn{"isBgMusicOn"}, isVibration{"isVibration"};
    static constexpr StoredSwitch IsGunSFXOn{"isGunSFXOn"};
    static constexpr StoredSwitch isDisplayOpNote{"isDisplayOpNote"}; // the opponent's notes
    static constexpr StoredSwitch IsShowHUD{"is_show_hud"};           // the next four need it as well
    static constexpr StoredSwitch IsShowRating{"is_show_rating"}, IsShowCombo{"is_show_combo"};
    static constexpr StoredSwitch IsShowFPS{"is_show_fps"}, IsShowSongLength{"is_show_song_length"};
    static constexpr StoredSwitch IsShowNoteSplash{"is_show_note_splash"};
    static constexpr StoredSwitch isFlashLightEnable{"IsFlashLightEnable", true};
    static constexpr StoredSwitch IsCombineNote{"is_combine_note", true}; // notes that lie close together
    static constexpr StoredSwitch TapAreaTransparentEnabled{"tap_area_transparent"};
    static constexpr StoredSwitch MultiNoteHitEffectEnable{"multi_note_hit_effect"};
};

}
