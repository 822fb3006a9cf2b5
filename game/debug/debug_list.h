#pragma once
#include "game/core/singleton.h"

namespace turnsong {

// Lets testers change the player's progress and the running game: it adds its commands to the debug console,
// and shows its scene's test objects in debug mode only.
class DebugList : public Singleton<DebugList> {
public:
    std::vector<Ref<Object>> listTestObject;

    static void NotDie(int isOn);                        // kc: from 0 on, health never falls; -1 ends it
    static void UnlockStoryModeWeek(int week);           // uw: this week and all before it
    static void UnlockNoteUpModeWeek(int week);          // un: this week and all before it, with rising notes
    static void SwapCharacter();                         // sc: the sides, at once and in the next songs
    static void ChangeSingers();                         // dcc: others, or the usual ones again
    static void UnlockAllChallenge();                    // uac
    static void UnlockAllSongs();                        // uas: of the list that is played, in free play
    static void DebugChangeTime(std::string localTime);  // dct: "25/12/2026 08:30:00", in quotes
    static void DebugResetTime();                        // drt
    static void DebugSetPlayerCoin(int coins);           // dsc
    static void DebugGetPlayerPrefInfo(std::string key); // dgpp: a stored value, as each of the three kinds
    static void DebugUnlockAllCharacter(int family);     // duac: an index of RESOURCE_FAMILIES

private:
    void Start() override;

    FIELDS(DebugList, Component, listTestObject)
};

}
