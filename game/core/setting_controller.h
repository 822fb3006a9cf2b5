#pragma once
#include "game/core/game_config.h"
#include "game/core/player_switches.h"
#include <string>

namespace turnsong {

// What the player has set. Values out of their range, which older versions may have stored, count as the nearest one.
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
    static constexpr Stored<float, std::string> NoteDelay{"timeNoteDelay{}", // by output
                                                          &GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME};

public:
    static bool IsShowRatingStatus() { return IsShowRating() && IsShowHUD(); }
    static bool IsShowComboStatus() { return IsShowCombo() && IsShowHUD(); }
    static bool IsShowFPSStatus() { return IsShowFPS() && IsShowHUD(); }
    static bool IsShowSongLengthStatus() { return IsShowSongLength() && IsShowHUD(); }

    static int CurrentNoteDirection(); // a NoteDirection
    static constexpr StoredWriter SetCurrentNoteDirection{NoteDirectionOption};
    static int TapAreaPositionSetting(); // 0 low, 1 middle, 2 high, 3 the player's own
    static constexpr StoredWriter SetTapAreaPositionSetting{TapAreaOption};
    static bool HasCustomTapAreaPosition();
    static constexpr StoredWriter SetCustomTapAreaPosition{CustomTapArea};
    static float TapAreaPosition(); // the height of the judgement line that follows from these

    static int maxFPS();                     // frames a second that the screen can show
    static int FPS();                        // that the player wants
    static void SetFPS(int framesPerSecond); // stored, and from now on
    static int Quality();                    // of all that flies and sparkles: 0 the least, 3 the most
    static void SetQuality(int level);       // stored, and from now on
    static float PlayerSensitivity();        // of steering, in the tile-hopping mode
    static void SetPlayerSensitivity(float); // or the nearest one that can be chosen

    // The sound's way out: the device's own ("") or "bluetooth". For each, notes come so many milliseconds later.
    static std::string OutputInUse();
    static float GetTimeNoteDelay(const std::string& output);
    static void SetTimeNoteDelay(float milliseconds, const std::string& output) { NoteDelay.Set(output, milliseconds); }
    static inline std::string CurrentAudioOutputDeviceSelected; // the output that the player is setting now

    static void SettingDefaultLanguage(); // that of the device, until the player has chosen one
    static void ApplySetting();           // at the start, and when remote values have arrived
    static void ApplyToDevice();          // what it does, and what it can't find out by itself

private:
    static float CustomTapAreaPosition();
};

}
