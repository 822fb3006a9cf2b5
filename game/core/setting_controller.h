#pragma once
#include "game/core/player_switches.h"
#include <string>

namespace turnsong {

// What the player has set. Values out of their range, which older versions may have stored, count as the nearest one.
class SettingController : public PlayerSwitches {
public:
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
