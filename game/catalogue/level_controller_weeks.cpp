// The weeks of LevelController: their order, which of them are unlocked, and the scores.
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/unannounced_week.h"
#include "game/core/content_fault.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include <algorithm>

namespace turnsong {

namespace {

std::vector<GameMode> StoryModes() {
    std::vector<GameMode> modes = AllModes();
    std::erase_if(modes, [](GameMode mode) { return !ModeOf(mode).isStory; });
    return modes;
}

PlayerStorage& Player() { return StorageRegistry::Instance().GetPlayerStorage(); }

// Songs without a mod are grouped by the part of their id before "_", or by week if their id has no "_".
std::string ModOf(const Song& song) {
    if (!song.modId.empty()) return song.modId;
    const std::size_t end = song.id.find('_');
    return end == std::string::npos ? song.weekId : song.id.substr(0, end);
}

WeekInfo DescribeWeek(const std::vector<SongPtr>& songs) {
    const bool isTutorialFirst = songs.size() > 1 && songs.front()->id == Song::TutorialId;
    const Song& song = *songs[isTutorialFirst];
    WeekInfo info;
    info.week = song.week;
    info.weekId = song.weekId;
    info.weekName = song.singer;
    info.modId = ModOf(song);
    info.modName = song.modName.empty() ? song.singer : song.modName;
    info.iconOP = song.opCharacterIcon;
    return info;
}

template<class T> T FirstOr(T otherwise, const std::vector<T>& list) { return list.empty() ? otherwise : list.front(); }

int DefaultWeekCoins(DifficultMode difficulty) {
    switch (difficulty) {
    case DifficultMode::easy: return GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY;
    case DifficultMode::hard: return GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD;
    case DifficultMode::hell: return GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL;
    default: return GameConfig::NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR;
    }
}

}

void LevelController::PrepareListWeek() {
    const std::vector<SongPtr> songs = *SongsOf(GameMode::FreePlay);
    weeksInfo.clear();
    for (auto first = songs.begin(); first != songs.end();) {
        const auto isLater = [&](const SongPtr& song) { return song->week != (*first)->week; };
        const auto next = std::find_if(first, songs.end(), isLater);
        if (IsWeekShown(**first)) weeksInfo.push_back(DescribeWeek({first, next}));
        first = next;
    }
    listWeekRelationships.clear();
    for (std::size_t i = 0; i < weeksInfo.size(); ++i) listWeekRelationships.push_back(MakeRelationship(i));
    OpenWeeksAfterCompleted();
}

bool LevelController::IsWeekShown(const Song& song) const {
    if (song.week > GameConfig::MAX_WEEK_SHOW_IN_GAME) return false;
    const EventPtr event = eventService.selectedEvent; // its weeks are shown on the event's own screen instead
    return !event ||
           std::ranges::find(event->eventWeeksData, song.weekId, &EventWeekData::weekId) == event->eventWeeksData.end();
}

// Returns the catalogue's entry for the week. Without an entry, the week leads to the next one. Leaves out weeks that
// aren't in `weeksInfo`.
WeekRelationship LevelController::MakeRelationship(std::size_t index) const {
    WeekRelationship relationship{weeksInfo[index].weekId};
    if (index > 0) relationship.previousWeeksId = {weeksInfo[index - 1].weekId};
    if (index + 1 < weeksInfo.size()) relationship.nextWeeksId = {weeksInfo[index + 1].weekId};
    relationship.nextWeeksIdCanUnlock = relationship.nextWeeksId;
    if (songData) {
        const auto& authored = songData->weeksRelationships;
        const auto own = std::ranges::find(authored, relationship.weekId, &WeekRelationship::weekId);
        if (own != authored.end()) relationship = *own;
    }
    const auto isUnknown = [&](const std::string& id) {
        if (std::ranges::find(weeksInfo, id, &WeekInfo::weekId) != weeksInfo.end()) return false;
        if (std::ranges::find(songData->listSong, id, &Song::weekId) == songData->listSong.end())
            LogContentFault(*songData, "weeksRelationships/" + relationship.weekId,
                            Format("there is no week \"{}\"", id));
        return true;
    };
    std::erase_if(relationship.nextWeeksId, isUnknown);
    std::erase_if(relationship.nextWeeksIdCanUnlock, isUnknown);
    const auto numberOf = [&](const std::string& id) { return GetWeekByWeekId(id); };
    std::ranges::stable_sort(relationship.nextWeeksId, {}, numberOf);
    return relationship;
}

std::string LevelController::GetWeekIdByWeek(int week) const {
    const auto found = std::ranges::find(weeksInfo, week, &WeekInfo::week);
    if (found != weeksInfo.end()) return found->weekId;
    DebugLog::LogError("Not found week: {}", week);
    return "";
}

int LevelController::GetWeekByWeekId(const std::string& weekId) const {
    const auto found = std::ranges::find(weeksInfo, weekId, &WeekInfo::weekId);
    if (found != weeksInfo.end()) return found->week;
    DebugLog::LogError("Not found week id: {}", weekId);
    return 0;
}

int LevelController::GetMaxWeekLocal() const {
    return listSong.empty() ? 0 : std::min(listSong.back()->week, GameConfig::MAX_WEEK_SHOW_IN_GAME);
}

std::vector<std::string> LevelController::GetListWeekName() const {
    std::vector<std::string> names;
    for (int week = 0; week < GetMaxWeekLocal(); ++week)
        if (const auto songs = GetWeekSong(week); !songs.empty()) names.push_back(songs.front()->singer);
    return names;
}

bool LevelController::IsWeekDownloaded(const std::string& weekId) const {
    return std::ranges::all_of(GetWeekSong(weekId), [](const SongPtr& song) { return song->IsPlayableOffline(); });
}

bool LevelController::IsWeekUnlocked(GameMode mode, int week) const {
    const auto info = std::ranges::find(weeksInfo, week, &WeekInfo::week);
    if (info == weeksInfo.end()) return false;

    // The first week of a mod is always unlocked if the mod has enough weeks.
    const auto firstOfMod = std::ranges::find(weeksInfo, info->modId, &WeekInfo::modId);
    const auto weeksOfMod = std::ranges::count(weeksInfo, info->modId, &WeekInfo::modId);
    const int enough = GameConfig::MIN_WEEK_IN_MOD_TO_UNLOCK_FIRST_WEEK;
    if (enough > 0 && weeksOfMod >= enough && info == firstOfMod) return true;
    return PlayerDataStore::IsWeekUnlocked(mode, info->weekId);
}

void LevelController::SetWeekUnlockStatus(GameMode mode, int week, bool isUnlocked) {
    const std::string weekId = GetWeekIdByWeek(week);
    if (!weekId.empty()) PlayerDataStore::SetWeekUnlocked(mode, weekId, isUnlocked);
}

void LevelController::UnlockFirstWeek() {
    if (listSong.empty()) return;
    for (GameMode mode : StoryModes()) UnlockWeek(listSong.front()->week, mode);
}

void LevelController::UnlockToWeek(int week) {
    SetCurrentWeekUnlock(week);
    for (const WeekInfo& info : ins->weeksInfo) {
        if (info.week > week) continue;
        for (GameMode mode : StoryModes()) ins->UnlockWeek(info.week, mode);
    }
}

int LevelController::GetMaxWeekUnlocked(GameMode mode) const {
    for (std::size_t i = weeksInfo.size(); i-- > 0;)
        if (IsWeekUnlocked(mode, weeksInfo[i].week)) return weeksInfo[i].week;
    return 0;
}

void LevelController::SetCurrentWeekUnlock(int week) {
    if (ins->gameMode == GameMode::StoryModeNoteUp) Player().SetNoteUpWeekUnlock(week);
    else Player().SetWeekUnlock(week);
}

int LevelController::GetCurrentWeekUnlock() {
    return ins->gameMode == GameMode::StoryModeNoteUp ? Player().GetNoteUpWeekUnlock() : Player().GetWeekUnlock();
}

// Also unlocks the weeks after a newly unlocked week if that one has no songs in the current game mode.
bool LevelController::CheckAndUnlockNextWeek(int week) {
    std::vector<std::string> opened = GetNextWeeksIdCanUnlock(week);
    auto first = ins->listSong.end();
    for (std::size_t i = 0; i < opened.size(); ++i) {
        const std::string weekId = opened[i];
        PlayerDataStore::SetWeekUnlocked(ins->gameMode, weekId, 1);
        const auto song = std::ranges::find(ins->listSong, weekId, &Song::weekId);
        if (first == ins->listSong.end()) first = song;
        if (song != ins->listSong.end()) continue;
        for (const std::string& next : GetNextWeeksIdCanUnlock(ins->GetWeekByWeekId(weekId)))
            if (std::ranges::find(opened, next) == opened.end()) opened.push_back(next);
    }
    if (first == ins->listSong.end()) return false;
    UnannouncedWeek.Delete(ins->gameMode); // the player is going there, so there is no need to mention it
    ins->currentSongId = int(first - ins->listSong.begin());
    return true;
}

void LevelController::OpenWeeksAfterCompleted() {
    for (GameMode mode : StoryModes()) {
        for (const WeekRelationship& week : listWeekRelationships) {
            if (!PlayerDataStore::IsWeekCompleted(mode, week.weekId)) continue;
            for (const std::string& next : week.nextWeeksIdCanUnlock)
                if (!PlayerDataStore::IsWeekUnlocked(mode, next)) PlayerDataStore::SetWeekUnlocked(mode, next, 1);
        }
    }
}

bool LevelController::IsWeekCompleted(GameMode mode, int week) const {
    const std::string weekId = GetWeekIdByWeek(week);
    return !weekId.empty() && PlayerDataStore::IsWeekCompleted(mode, weekId);
}

void LevelController::SetWeekCompleteStatus(GameMode mode, int week, bool isCompleted) {
    const std::string weekId = GetWeekIdByWeek(week);
    if (!weekId.empty()) PlayerDataStore::SetWeekCompleted(mode, weekId, isCompleted);
}

std::vector<std::string> LevelController::GetNextWeeksId(int week) {
    const WeekRelationship* relationship = ins->FindRelationship(week);
    return relationship ? relationship->nextWeeksId : std::vector<std::string>();
}

std::vector<std::string> LevelController::GetNextWeeksIdCanUnlock(int week) {
    const WeekRelationship* relationship = ins->FindRelationship(week);
    return relationship ? relationship->nextWeeksIdCanUnlock : std::vector<std::string>();
}

std::vector<int> LevelController::GetNextWeeks(int week) { return ins->NumbersOf(GetNextWeeksId(week)); }
std::vector<int> LevelController::GetNextWeeksCanUnlock(int week) {
    return ins->NumbersOf(GetNextWeeksIdCanUnlock(week));
}
int LevelController::GetNextWeek(int week) { return FirstOr(-1, GetNextWeeks(week)); }
int LevelController::GetNextWeekCanUnlock(int week) { return FirstOr(-1, GetNextWeeksCanUnlock(week)); }
std::string LevelController::GetNextWeekId(int week) { return FirstOr(std::string(), GetNextWeeksId(week)); }
std::string LevelController::GetNextWeekIdCanUnlock(int week) {
    return FirstOr(std::string(), GetNextWeeksIdCanUnlock(week));
}

const WeekRelationship* LevelController::FindRelationship(int week) const {
    const auto info = std::ranges::find(weeksInfo, week, &WeekInfo::week);
    return info == weeksInfo.end() ? nullptr : &listWeekRelationships[info - weeksInfo.begin()];
}

std::string LevelController::GetWeekTitle(int week) const {
    const WeekRelationship* relationship = FindRelationship(week);
    return relationship ? relationship->title : "";
}

std::vector<int> LevelController::NumbersOf(const std::vector<std::string>& weekIds) const {
    std::vector<int> weeks;
    for (const std::string& weekId : weekIds) weeks.push_back(GetWeekByWeekId(weekId));
    return weeks;
}

void LevelController::AddScore(int score, bool postToLeaderboard) {
    const SongPtr song = GetCurrentSong();
    if (isBotPlay || IsPracticeMode() || !song) return;
    currentScore += score;
    if (std::exchange(weekScoreWeek, song->week) != song->week) weekScore = 0, isWeekPaid = false;
    weekScore += score;
    if (!KeepsRecord()) return;
    PlayerDataStore::SetHighScoreIfHigher(gameMode, eventId + "mode-story", currentScore);
    PlayerDataStore::SetHighScoreIfHigher(gameMode, eventId + "week-" + song->weekId, weekScore);

    // Also posts a score that only equals the best one, which may never have been posted, because the player had no
    // name or the service didn't exist yet.
    const GameMode mode = ModeOf(gameMode).highScoreMode.value_or(gameMode);
    PlayerDataStore::SetHighScoreIfHigher(mode, eventId + song->id, score);
    const bool isBest = score > 0 && score == PlayerDataStore::GetHighScore(mode, eventId + song->id);
    if (isBest && postToLeaderboard && song->week > 0 && Player().HasPlayerName()) onNewBestScore.Invoke(*song, score);
}

int LevelController::GetHighScore(int atLeast, std::string key) const {
    if (IsStoryMode()) key = "mode-story";
    return std::max(atLeast, PlayerDataStore::GetHighScore(gameMode, eventId + key));
}

void LevelController::RememberUnlockedWeek(GameMode mode, int week) const {
    if (week >= 0 && !IsWeekUnlocked(mode, week)) UnannouncedWeek.Set(mode, GetWeekIdByWeek(week));
}

void LevelController::ClearWeek() {
    if (weekScoreWeek == -1 || std::exchange(isWeekPaid, true)) return;
    PlayerDataStore::AddCoins(GetCoinBonusWhenClearWeek());
    if (isTryWeek) return;
    RememberUnlockedWeek(gameMode, GetNextWeekCanUnlock(currentWeek));
    SetWeekCompleteStatus(gameMode, currentWeek, true);
}

int LevelController::GetCoinBonusWhenClearWeek() const {
    if (GameConfig::IS_COIN_SYSTEM_ENABLED == 0) return 0;
    int coins = 0;
    for (const SongPtr& song : GetWeekSong(currentWeek)) {
        const int bonus = song->GetCoinBonus(gameDifficultMode);
        coins += bonus == -1 ? DefaultWeekCoins(gameDifficultMode) : bonus;
    }
    return coins;
}

void LevelController::ConvertHighScoreOldToNew() {
    if (PlayerDataStore::IsHighScoreConverted()) return;
    for (const WeekInfo& info : weeksInfo) {
        for (GameMode mode : StoryModes()) {
            const int score = PlayerDataStore::GetHighScore(mode, Format("week-{}", info.week));
            PlayerDataStore::SetHighScoreIfHigher(mode, "week-" + info.weekId, score);
        }
    }
    PlayerDataStore::SetHighScoreConverted(true);
}

}
