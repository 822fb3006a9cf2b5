// How LevelController chooses the song that is played, and the one that follows.
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/store/files.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/saved_week.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include <algorithm>

namespace turnsong {

namespace {

constexpr float SECONDS_BEFORE_PRELOAD = 1; // so that nothing is loaded while the player only leafs through the weeks

}

void LevelController::StartGame(GameMode mode, std::string songId, bool isTrial) {
    ContinueGame(mode, Replace(std::move(songId), "(Clone)", ""), isTrial);
    currentScore = weekScore = 0;
    weekScoreWeek = -1;
}

void LevelController::ContinueGame(GameMode mode, std::string songId, bool isTrial) {
    isTryWeek = isTrial;
    numRevival = 0;
    isOtherMusic = false;
    takenChoices.clear();
    SetGameMode(mode);
    if (IsStoryMode() || mode == GameMode::EventMode) {
        isSwapCharacter = false;
        const auto week = GetWeekSong(currentWeek);
        if (songId.empty() && !week.empty()) songId = week.front()->id;
    }
    const auto found = std::ranges::find_if(listSong, [&](const SongPtr& song) {
        return song->id == songId && (mode != GameMode::EventMode || song->week == currentWeek);
    });
    if (found == listSong.end() && !songId.empty()) LogError("Can not find level id {}", songId);
    currentSongId = found == listSong.end() ? 0 : int(found - listSong.begin());
    const bool isOfItsWeek = IsStoryMode() || mode == GameMode::FreePlay;
    const SongPtr song = GetCurrentSong();
    if (song && isOfItsWeek) currentWeek = song->week;
    // If the configuration allows it, songs that the player reaches in the story are unlocked in free play, too.
    if (song && CanUnlockSong()) PlayerDataStore::SetSongUnlocked(GameMode::FreePlay, song->id, 1);
}

SongPtr LevelController::NextSong() {
    numRevival = 0;
    const SongPtr next = GetNextSong();
    if (next) ++currentSongId;

    if (IsStoryMode() && isTryWeek) {
        if (!next || next->week > currentWeek) return nullptr;
    } else if (IsStoryMode()) {
        const bool isWeekOver = !next || next->week != currentWeek;
        if (isWeekOver && !CheckAndUnlockNextWeek(currentWeek)) return nullptr;
    } else if (gameMode == GameMode::EventMode) {
        if (!next || next->week > currentWeek) {
            SetCurrentWeekUnlock(++currentWeek);
            return nullptr;
        }
    }
    if (next && next->week > GameConfig::MAX_WEEK_SHOW_IN_GAME) return nullptr;
    const SongPtr song = GetCurrentSong(); // at the end of the list, this is still the same song
    if (song) currentWeek = song->week;
    return song;
}

SongPtr LevelController::PreviousSong() {
    numRevival = 0;
    return currentSongId < 1 ? nullptr : SongAt(--currentSongId);
}

SongPtr LevelController::ReplaySong() {
    currentScore = weekScore = numRevival = 0;
    weekScoreWeek = -1;
    RestoreOneTimeChoices();
    if (IsStoryMode()) {
        SavedWeek::Forget();
        const auto first = std::ranges::find(listSong, currentWeek, &Song::week);
        if (first == listSong.end()) return nullptr;
        currentSongId = int(first - listSong.begin());
    }
    return GetCurrentSong();
}

void LevelController::RestoreOneTimeChoices() {
    for (const auto& [prefix, id] : std::exchange(takenChoices, {}))
        if (!PlayerStorage::InUse.Has(prefix)) PlayerStorage::InUse.Set(prefix, id); // unless there is a newer choice
}

std::string LevelController::TakeOneTimeChoice(const std::string& prefix) {
    const std::string id = PlayerStorage::InUse(prefix);
    if (!id.empty()) takenChoices[prefix] = id;
    PlayerStorage::InUse.Delete(prefix);
    return id;
}

SongPtr LevelController::SetRandomSong() const { return SongAt(The<Random>().Range(0, int(listSong.size()))); }

bool LevelController::EndsWeek() const {
    const SongPtr song = GetCurrentSong(), next = GetNextSong();
    return song && (!next || next->week != song->week);
}

bool LevelController::IsAfterFirstSongOfWeek() const {
    const SongPtr song = GetCurrentSong();
    return IsStoryMode() && song && GetWeekSong(song->week).front() != song;
}

bool LevelController::IsClearWeek() const { return !isBotPlay && IsStoryMode() && EndsWeek(); }

// NextSong also unlocks the event's next week, but the player may close the game before that.
void LevelController::KeepEventWeek() {
    if (gameMode == GameMode::EventMode && EndsWeek()) SetCurrentWeekUnlock(currentWeek + 1);
}

void LevelController::EnterEventMode() {
    if (!eventService.selectedEvent) return;
    gameMode = GameMode::EventMode;
    UpdateListSong();
    eventId = eventService.selectedEvent->eventId;
    currentWeek = GetCurrentWeekUnlock();
}

void LevelController::QuitEventMode() {
    eventId.clear();
    gameMode = GameMode::StoryMode;
    UpdateListSong();
    currentWeek = 0;
}

std::string LevelController::GetSceneGameName() const {
    return gameMode == GameMode::Challenge ? GetSceneGameChallengeName() : std::string(ModeOf(gameMode).scene);
}

std::string LevelController::GetSceneGameChallengeName() const {
    const std::string_view scene = ModeOf(gameModeChallenge).challengeScene;
    return scene.empty() ? "GameChallenge" + NameOf(gameModeChallenge) : std::string(scene);
}

void LevelController::ChangeLevel(int index) {
    if (!ins->SongAt(index)) return LogError("Can not find level {}", index);
    ins->currentSongId = index;
    ins->onLevelChanged.Invoke();
}

void LevelController::ChangeLevelId(std::string songId) {
    const auto found = std::ranges::find(ins->listSong, songId, &Song::id);
    if (found != ins->listSong.end()) return ChangeLevel(int(found - ins->listSong.begin()));
    ins->currentSongId = 0;
    LogError("Can not find level id {}", songId);
}

void LevelController::ChangeWeek(int week) {
    const auto songs = ins->GetWeekSong(week);
    ChangeLevelId(songs.empty() ? "" : songs.front()->id);
}

void LevelController::NextLevel() { ChangeLevel(ins->currentSongId + 1); }

void LevelController::LoadMapData(std::function<void(bool)> onDone) {
    const auto songs = GetWeekSong(currentWeek);
    if (songs.empty() || (mapPreload && mapPreloadId == songs.front()->id)) {
        if (onDone) onDone(true);
        return;
    }
    mapPreloadRoutine.Stop();
    mapPreload = nullptr;
    mapPreloadId.clear();
    mapPreloadRoutine = StartRoutine(LoadMapRoutine(songs.front(), std::move(onDone)));
}

Routine LevelController::LoadMapRoutine(SongPtr song, std::function<void(bool)> onDone) {
    co_yield WaitSeconds(SECONDS_BEFORE_PRELOAD);
    if (song->isIncludeInBuild && IsPlainName(song->id))
        mapPreload = The<Resources>().Find<Template>("maps/" + song->id);
    if (mapPreload) mapPreloadId = song->id;
    if (onDone) onDone(mapPreload != nullptr);
}

}
