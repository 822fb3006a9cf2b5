#pragma once
#include "game/core/game_config.h"
#include "game/core/player_switches.h"
#include <string>

namespace turnsong {

// The player's settings. Values outside their range, which older versions may have stored, are clamped.
class SettingController : public PlayerSwitches {
    static constexpr float noHeight = -999, usualSensitivity = 2.7f;

    static constexpr Stored<int> NoteDirectionOption{"currentNoteDirection", &GameConfig::DEFAULT_NOTE_DIRECTION,
                                                     Saving::AtOnce};
    static constexpr Stored<int> TapAreaOption{"tap_area_position", &GameConfig::TAP_AREA_POS_SETTING, Saving::AtOnce};
    static constexpr Stored<float> CustomTapArea{"custom_tap_area_position", noHeight, Saving::AtOnce};
    static constexpr Stored<int> FPSOption{"setting_fps", &GameConfig::DEFAULT_FPS, Saving::AtOnce};
    static constexpr Stored<int> QualityOption{"setting_quality", &GameConfig::DEFAULT_QUALITY_LEVEL, Saving::AtOnce};
    static constexpr Stored<float> Sensitivity{"player_sensitivity", usualSensitivity, Saving::AtOnce};
    static constexpr Stored<float> OwnNoteDelay{"timeNoteDelay", &GameConfig::DEFAULT_LATENCY_TIME};
    // For each audio output. The device's own one, "", is read with OwnNoteDelay, which has another default.
    static constexpr Stored<float, std::string> NoteDelay{"timeNoteDelay{}",
                                                          &GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME};

public:
    static bool IsShowRatingStatus() { return IsShowRating() && IsShowHUD(); }
    static bool IsShowComboStatus() { return IsShowCombo() && IsShowHUD(); }
    static bool IsShowFPSStatus() { return IsShowFPS() && IsShowHUD(); }
    static bool IsShowSongLengthStatus() { return IsShowSongLength() && IsShowHUD(); }

    static int CurrentNoteDirection(); // a NoteDirection, as a number
    static constexpr StoredWriter SetCurrentNoteDirection{NoteDirectionOption};
    static int TapAreaPositionSetting(); // 0 low, 1 middle, 2 high, 3 the player's own
    static constexpr StoredWriter SetTapAreaPositionSetting{TapAreaOption};
    static bool HasCustomTapAreaPosition();
    static constexpr StoredWriter SetCustomTapAreaPosition{CustomTapArea};
    static float TapAreaPosition(); // height of the judgement line in world units, from these settings

    static int maxFPS();                     // the screen's refresh rate, in frames per second
    static int FPS();                        // frames per second that the player has chosen
    static void SetFPS(int framesPerSecond); // stores it, and applies it immediately
    static int Quality();                    // amount of particles, from 0 (least) to 3 (most)
    static void SetQuality(int level);       // stores it, and applies it immediately
    static float PlayerSensitivity();        // how far a finger steers the flame in the tile-hopping mode
    static void SetPlayerSensitivity(float); // clamped to the allowed range

    // An audio output is "" (the device's own) or "bluetooth". For each output, the player can set by how many
    // milliseconds the notes are delayed.
    static std::string OutputInUse();
    static float GetTimeNoteDelay(const std::string& output);
    static void SetTimeNoteDelay(float milliseconds, const std::string& output) { NoteDelay.Set(output, milliseconds); }
    static inline std::string CurrentAudioOutputDeviceSelected; // the output whose delay is being set

    static void SettingDefaultLanguage(); // uses the device's language if the player hasn't chosen one
    static void ApplySetting();  // called when the game starts, by the home screen, and when remote values arrive
    static void ApplyToDevice(); // passes on the settings for vibration and wireless headphones

private:
    static float CustomTapAreaPosition();
};

}
