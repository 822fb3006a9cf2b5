#pragma once
#include "game/core/singleton.h"

namespace turnsong {

// Commands of the debug console, with which testers change the player's progress and the running game. Also hides
// `listTestObject` unless debug mode is on.
class DebugList : public Singleton<DebugList> {
public:
    std::vector<Ref<Object>> listTestObject;

    // ---- the console's commands; each comment begins with what testers type
    static void NotDie(int isOn);                        // kc: 0 or more stops health from falling, -1 ends that
    static void UnlockStoryModeWeek(int week);           // uw: completes this week and all before it
    static void UnlockNoteUpModeWeek(int week);          // un: the same for the story with rising notes
    static void SwapCharacter();                         // sc: swaps the sides, in this song and when it is repeated
    static void ChangeSingers();                         // dcc: switches between the default singers and others
    static void UnlockAllChallenge();                    // uac
    static void UnlockAllSongs();                        // uas: unlocks the current mode's songs for free play
    static void DebugChangeTime(std::string localTime);  // dct: sets the game's clock, "25/12/2026 08:30:00"
    static void DebugResetTime();                        // drt: back to the real time
    static void DebugSetPlayerCoin(int coins);           // dsc
    static void DebugGetPlayerPrefInfo(std::string key); // dgpp: logs a stored value as int, float and string
    static void DebugUnlockAllCharacter(int family);     // duac: unlocks all items of RESOURCE_FAMILIES[family]

private:
    void Start() override;

    FIELDS(DebugList, Component, listTestObject)
};

}
