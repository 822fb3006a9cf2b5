#include "game/debug/debug_list.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_console.h"
#include "game/core/debug_log.h"
#include "game/core/game_clock.h"
#include "game/core/resource_families.h"
#include "game/core/storage_registry.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/notices/frc_updt.h"
#include "game/flow/player_info.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

REGISTER(DebugList)

void DebugList::Start() {
    for (const auto& object : listTestObject)
        if (object) object->SetActive(PlayerDataStore::IsDebugMode);

    DebugConsole& console = DebugConsole::Instance();
    console.AddCommand("kc", "Khong chet", &NotDie);
    console.AddCommand("uw", "Unlock Story Mode", &UnlockStoryModeWeek);
    console.AddCommand("un", "Unlock Note Up Mode", &UnlockNoteUpModeWeek);
    console.AddCommand("sc", "Swap Character", &SwapCharacter);
    console.AddCommand("dcc", "Debug Change Character", &ChangeSingers);
    console.AddCommand("uac", "Unlock all Challenge", &UnlockAllChallenge);
    console.AddCommand("uas", "Unlock all Songs", &UnlockAllSongs);
    console.AddCommand("dct", "Debug Change Time", &DebugChangeTime);
    console.AddCommand("drt", "Debug Reset Time", &DebugResetTime);
    console.AddCommand("dsc", "Debug Set Player Coin", &DebugSetPlayerCoin);
    console.AddCommand("dgpp", "Debug Get PlayerPref", &DebugGetPlayerPrefInfo);
    console.AddCommand("dfu", "Debug Force Update", &FrcUpdt::Ask);
    console.AddCommand("duac", "Debug Unlock All Character", &DebugUnlockAllCharacter);
}

void DebugList::NotDie(int isOn) { GameController::notDie = isOn >= 0; }

namespace {

void UnlockWeeksTo(int last, GameMode mode) {
    for (const WeekInfo& week : LevelController::ins->weeksInfo) {
        if (week.week < 0 || week.week > last) continue;
        PlayerDataStore::SetWeekCompleted(mode, week.weekId, 1);
        PlayerDataStore::SetWeekUnlocked(mode, week.weekId, 1);
    }
}

}

void DebugList::UnlockStoryModeWeek(int week) {
    StorageRegistry::Instance().GetPlayerStorage().SetWeekUnlock(week);
    UnlockWeeksTo(week, GameMode::StoryMode);
}

void DebugList::UnlockNoteUpModeWeek(int week) {
    StorageRegistry::Instance().GetPlayerStorage().SetNoteUpWeekUnlock(week);
    UnlockWeeksTo(week, GameMode::StoryModeNoteUp);
}

void DebugList::SwapCharacter() {
    bool& isSwapped = LevelController::ins->isSwapCharacter;
    isSwapped = !isSwapped;
    if (GameController::THIS && GameController::THIS->mapData) GameController::THIS->mapData->SwapCharacter();
}

void DebugList::ChangeSingers() {
    static int calls = 0;
    const bool areUsual = ++calls % 2 == 0;
    if (!areUsual) DebugLog::Log("Random character index {}", calls / 2);
    StorageRegistry::Instance().GetPlayerStorage().ResetInUseCharacters();
    for (const char* place : {ItemKind::SINGER, ItemKind::COMPANION, ItemKind::OPPONENT})
        if (!areUsual) Wardrobe::Instance().PutOnAnother(place, calls / 2 + 1);
    if (GameController::THIS) TheRun().ReloadScene();
}

void DebugList::UnlockAllChallenge() { StorageRegistry::Instance().GetChallengeStorage().UnlockAllChallenges(); }

void DebugList::UnlockAllSongs() {
    for (const SongPtr& song : LevelController::ins->listSong)
        PlayerDataStore::SetSongUnlocked(GameMode::FreePlay, song->id, 1);
}

void DebugList::DebugChangeTime(std::string text) {
    // Converts the text to the format of stored dates, with the year first and a "T" before the time.
    const bool hasForm = text.size() == 19 && text[2] == '/' && text[5] == '/' && text[10] == ' ';
    const auto part = [&](std::size_t at, std::size_t size) { return text.substr(at, size); };
    const auto time =
        hasForm ? ReadDate(part(6, 4) + "-" + part(3, 2) + "-" + part(0, 2) + "T" + part(11, 8) + "Z") : std::nullopt;
    if (time) GameClock::SetDebugTime(*time);
    else LogError("{} is no time like \"25/12/2026 08:30:00\"", text);
}

void DebugList::DebugResetTime() { GameClock::ResetDebugTime(); }

void DebugList::DebugSetPlayerCoin(int coins) {
    PlayerDataStore::SetCoins(coins);
    PlayerInfoController::Instance().UpdatePlayerCoin();
}

void DebugList::DebugGetPlayerPrefInfo(std::string key) {
    const Settings& settings = The<Settings>();
    LogInfo("(int){}={}", key, settings.GetInt(key));
    LogInfo("(float){}={}", key, settings.GetFloat(key));
    LogInfo("(string){}={}", key, settings.GetText(key));
}

void DebugList::DebugUnlockAllCharacter(int index) {
    if (index < 0 || index >= int(std::size(RESOURCE_FAMILIES))) return;
    const ResourceFamily& family = RESOURCE_FAMILIES[index];
    const std::string prefix(family.prefix);
    std::vector<std::string> ids = ResourceIds(prefix);
    if (prefix == ItemKind::STAGE || prefix == ItemKind::MUSIC)
        for (const SongPtr& song : LevelController::ins->songData->listSong) ids.push_back(song->id);
    for (const std::string& id : ids) PlayerDataStore::SetResourceUnlocked(prefix, id, 1);
    LogInfo("Unlock all {}", family.name);
}

}
