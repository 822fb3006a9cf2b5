#pragma once
#include <string>

namespace turnsong {

// A switch among the player's options. It is on until it was switched off.
//     if (SettingController::isVibration()) ...      SettingController::isVibration.Set(false);
struct StoredSwitch {
    const char* key;
    bool isSavedAtOnce = false;

    bool operator()() const;
    void Set(bool isOn) const;
};

// What the player has set. Values out of their range, which older versions may have stored, count as the nearest one.
class SettingController {
public:
    static constexpr StoredSwitch isSfxOn{"isSfxOn"}, isBgMusicOn{"isBgMusicOn"}, isVibration{"isVibration"};
    static constexpr StoredSwitch IsGunSFXOn{"isGunSFXOn"};
    static constexpr StoredSwitch isDisplayOpNote{"isDisplayOpNote"}; // the opponent's notes
    static constexpr StoredSwitch IsShowHUD{"is_show_hud"};           // the next five need it as well
    static constexpr StoredSwitch IsShowRating{"is_show_rating"}, IsShowCombo{"is_show_combo"};
    static constexpr StoredSwitch IsShowFPS{"is_show_fps"}, IsShowSongLength{"is_show_song_length"};
    static constexpr StoredSwitch IsShowNoteSplash{"is_show_note_splash"};
    static constexpr StoredSwitch isFlashLightEnable{"IsFlashLightEnable", true};
    static constexpr StoredSwitch IsCombineNote{"is_combine_note", true}; // notes that lie close together
    static constexpr StoredSwitch TapAreaTransparentEnabled{"tap_area_transparent"};
    static constexpr StoredSwitch MultiNoteHitEffectEnable{"multi_note_hit_effect"};

    static bool IsShowRatingStatus() { return IsShowRating() && IsShowHUD(); }
    static bool IsShowComboStatus() { return IsShowCombo() && IsShowHUD(); }
    static bool IsShowFPSStatus() { return IsShowFPS() && IsShowHUD(); }
    static bool IsShowSongLengthStatus() { return IsShowSongLength() && IsShowHUD(); }

    static int CurrentNoteDirection(); // a NoteDirection
    static void SetCurrentNoteDirection(int direction);
    static int TapAreaPositionSetting(); // 0 low, 1 middle, 2 high, 3 the player's own
    static void SetTapAreaPositionSetting(int setting);
    static bool HasCustomTapAreaPosition();
    static void SetCustomTapAreaPosition(float height);
    static float TapAreaPosition(); // the height of the judgement line that follows from these

    static int maxFPS();                     // frames a second that the screen can show
    static int FPS();                        // that the player wants
    static void SetFPS(int framesPerSecond); // stored, and from now on
    static int Quality();                    // of all that flies and sparkles: 0 the least, 3 the most
    static void SetQuality(int level);       // stored, and from now on
    static float PlayerSensitivity();        // of steering, in the tile-hopping mode
    static void SetPlayerSensitivity(float factor);

    // Milliseconds that notes come later, for the device's own output ("") or for "bluetooth".
    static float GetTimeNoteDelay(const std::string& output);
    static void SetTimeNoteDelay(float milliseconds, const std::string& output);
    static inline std::string CurrentAudioOutputDeviceSelected; // the output that the player is setting now

    static void SettingDefaultLanguage(); // that of the device, until the player has chosen one
    static void ApplySetting();           // at the start, and when remote values have arrived
};

}
