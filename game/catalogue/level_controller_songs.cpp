// The song lists of LevelController.
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/level_controller.h"
#include "game/core/content_fault.h"
#include "game/core/game_config.h"
#include "game/core/random_util.h"
#include <algorithm>
#include <set>
#include <tuple>
#include <utility>

namespace turnsong {

namespace {

using Songs = std::vector<SongPtr>;

constexpr int NO_CAP = 99'999'999;      // coins
constexpr int MAX_NEW_OR_HOT_SONGS = 3; // limit for new songs, and for hot ones, among the recommended songs
constexpr int USUAL_RECOMMENDED_SONGS = 10;

template<class Test> Songs Where(const Songs& songs, Test test) {
    Songs found;
    std::ranges::copy_if(songs, std::back_inserter(found), test);
    return found;
}

int IndexOf(const Songs& songs, const std::string& id) {
    const auto found = std::ranges::find(songs, id, &Song::id);
    return found == songs.end() ? -1 : int(found - songs.begin());
}

bool Holds(const std::vector<std::string>& texts, const std::string& text) {
    return std::ranges::find(texts, text) != texts.end();
}

// Removes songs with the id of another song in the same week. Songs are looked up by id, so the first one would be
// played in place of the second, and the week would never end. Other weeks may repeat an id: events can contain songs
// of the story.
void LeaveOutDoubles(SongData& catalogue) {
    std::set<std::pair<std::string, std::string>> known;
    std::erase_if(catalogue.listSong, [&](const SongPtr& song) {
        if (!song) return true;
        if (known.emplace(song->weekId, song->id).second) return false;
        LogContentFault(catalogue, "listSong", Format("\"{}\" has another song's id, {}", song->songName, song->id));
        return true;
    });
}

// Moves the songs of the mods in LIST_MOD_ID_SORTED to the front, in that order.
Songs InOrderOfMods(const Songs& songs) {
    if (GameConfig::LIST_MOD_ID_SORTED.empty()) return songs;
    Songs sorted;
    std::vector<std::string> mods;
    for (std::string_view mod : Split(GameConfig::LIST_MOD_ID_SORTED, ",")) {
        if (Holds(mods, std::string(mod))) continue;
        mods.emplace_back(mod);
        std::ranges::copy_if(songs, std::back_inserter(sorted),
                             [&](const SongPtr& song) { return song->ModOrWeekId() == mod; });
    }
    std::ranges::copy_if(songs, std::back_inserter(sorted),
                         [&](const SongPtr& song) { return !Holds(mods, song->ModOrWeekId()); });
    return sorted;
}

// Every n-th song costs coins, each more than the one before. The others cost adverts. Coin prices that content has set
// are kept.
void PriceSongs(const Songs& songs) {
    for (const SongPtr& song : songs)
        if (song->authoredPrice)
            std::tie(song->unlockType, song->numCoinUnlock) = *std::exchange(song->authoredPrice, {});

    const std::int64_t each = GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN;
    if (GameConfig::IS_COIN_SYSTEM_ENABLED <= 0 || each <= 0) return;
    const std::int64_t cap =
        GameConfig::MAX_COIN_NEED_TO_UNLOCK_SONG < 1 ? NO_CAP : GameConfig::MAX_COIN_NEED_TO_UNLOCK_SONG;
    for (std::int64_t i = 1; i < std::ssize(songs); ++i) {
        Song& song = *songs[i];
        if (song.unlockType == SongUnlockType::BY_COIN && song.numCoinUnlock != -1) continue;
        song.authoredPrice = {song.unlockType, song.numCoinUnlock};
        const bool costsCoins = i % each == 0;
        const std::int64_t rise = (i - each) * GameConfig::NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK / each;
        song.unlockType = costsCoins ? SongUnlockType::BY_COIN : SongUnlockType::BY_ADS;
        song.numCoinUnlock = costsCoins ? int(std::min(GameConfig::NUM_COIN_UNLOCK_EACH_SONG + rise, cap)) : -1;
    }
}

void NumberWeeks(const SongData& catalogue, const Songs& songs) {
    int week = -1;
    std::string weekId;
    std::set<std::string> known;
    for (const SongPtr& song : songs) {
        if (week < 0 || song->weekId != weekId) {
            ++week;
            if (!known.insert(song->weekId).second)
                LogContentFault(catalogue, "listSong",
                                Format("\"{}\" isn't next to the other songs of its week, {}, and begins another one",
                                       song->songName, song->weekId));
        }
        weekId = song->weekId;
        song->week = week;
    }
}

// The lists must not change from the start of a song until the player leaves its result.
bool IsOfPlayedSong(const std::string& scene) {
    return IsSongScene(scene) || scene.find("GameResult") != scene.npos; // there are several result scenes
}

}

void LevelController::PrepareListSong() {
    needUpdateListSong = IsOfPlayedSong(The<Scenes>().ActiveName());
    if (needUpdateListSong) return;
    if (gameDifficultMode == defaultDifficulty) ResetDifficultMode(); // otherwise the player chose a difficulty
    if (songData) {
        LeaveOutDoubles(*songData);
        listAllSongs = InOrderOfMods(songData->listSong);
        PriceSongs(listAllSongs);
        NumberWeeks(*songData, listAllSongs);
    }
    const SongPtr current = GetCurrentSong();
    const std::string weekId = listWeekRelationships.empty() ? "" : GetWeekIdByWeek(currentWeek);
    UpdateListSong();
    PrepareListWeek();
    if (current) currentSongId = std::max(0, IndexOf(listSong, current->id));
    if (weekId.empty() || gameMode == GameMode::EventMode) return;
    const int week = GetWeekByWeekId(weekId);
    if (weekScoreWeek == currentWeek) weekScoreWeek = week;
    currentWeek = week;
}

void LevelController::PrepareListSong(SongDataPtr catalogue) {
    songData = std::move(catalogue);
    PrepareListSong();
}

void LevelController::UpdateSongDataAds(SongDataPtr catalogue) {
    songDataAds = std::move(catalogue);
    std::erase(songDataAds->listSong, nullptr);
    for (const SongPtr& song : songDataAds->listSong) song->songType = SongType::ADS;
}

void LevelController::SetGameMode(GameMode mode) {
    if (mode == gameMode) return;
    gameMode = mode;
    UpdateListSong();
}

void LevelController::UpdateListSong() {
    const SongPtr current = GetCurrentSong();
    if (auto songs = SongsOf(gameMode)) listSong = std::move(*songs);
    if (gameMode == GameMode::PracticeFreePlay) currentSongId = current ? IndexOf(listSong, current->id) : -1;
}

// Returns nullopt if the list should stay as it is.
std::optional<std::vector<SongPtr>> LevelController::SongsOf(GameMode mode) const {
    const std::vector<std::string> eventWeeks = eventService.GetActiveEventWeekIds();
    const auto isInEvent = [&](const SongPtr& song) { return Holds(eventWeeks, song->weekId); };
    switch (ModeOf(mode).songs) {
    case SongChoice::Story:
        return Where(listAllSongs, [&](const SongPtr& song) { return !song->isFreePlayOnly && !isInEvent(song); });
    case SongChoice::StoryNoteUp:
        return Where(listAllSongs, [&](const SongPtr& song) {
            return song->hasNoteUpMode && !song->isFreePlayOnly && !isInEvent(song);
        });
    case SongChoice::NoteUp:
        return Where(listAllSongs, [&](const SongPtr& song) { return song->hasNoteUpMode && !song->isFreePlayOnly; });
    case SongChoice::OfEvent:
        return eventService.selectedEvent ? std::optional(SongsOfEvent(*eventService.selectedEvent)) : std::nullopt;
    case SongChoice::OfCharacterTest: return songDataCharacterTest ? songDataCharacterTest->listSong : Songs();
    case SongChoice::Free: break;
    }
    return Where(listAllSongs, [&](const SongPtr& song) { return !isInEvent(song); });
}

// Returns copies, because songs have other week numbers in an event.
std::vector<SongPtr> LevelController::SongsOfEvent(const EventDataMaster& event) const {
    Songs songs;
    for (int week = 0; week < int(event.eventWeeksData.size()); ++week) {
        for (const SongPtr& song : listAllSongs) {
            if (song->weekId != event.eventWeeksData[week].weekId) continue;
            songs.push_back(std::make_shared<Song>(*song));
            songs.back()->week = week;
        }
    }
    return songs;
}

bool LevelController::CanUpdateListSongInScene(const std::string& sceneName) const {
    return needUpdateListSong && !IsOfPlayedSong(sceneName);
}

void LevelController::ChangeListSongWeek(std::string weekAndSongs) {
    const std::size_t colon = weekAndSongs.find(':');
    if (colon == std::string::npos || !songData) return LogError("No songs for a week: {}", weekAndSongs);
    const std::string week = weekAndSongs.substr(0, colon);
    Songs songs;
    for (std::string_view id : Split(std::string_view(weekAndSongs).substr(colon + 1), ",")) {
        const int index = IndexOf(songData->listSong, std::string(id));
        if (index >= 0) songs.push_back(songData->listSong[index]);
    }
    if (week == "all") {
        listSong = std::move(songs);
        return;
    }
    const auto first = std::ranges::find(listSong, week, &Song::weekId);
    if (first == listSong.end()) return LogError("Not found week id: {}", week);
    const auto at = first - listSong.begin();
    std::erase_if(listSong, [&](const SongPtr& song) { return song->weekId == week; });
    listSong.insert(listSong.begin() + at, songs.begin(), songs.end());
}

SongPtr LevelController::SongAt(int index) const {
    return index >= 0 && index < int(listSong.size()) ? listSong[index] : nullptr;
}

SongPtr LevelController::GetSong(const std::string& songId) const { return SongAt(IndexOf(listSong, songId)); }

SongPtr LevelController::FindSong(const std::string& songId) const {
    const int index = IndexOf(listAllSongs, songId);
    return index < 0 ? nullptr : listAllSongs[std::size_t(index)];
}

SongPtr LevelController::GetSongByIndex(int index) const {
    const int count = int(listSong.size());
    return count ? SongAt((index % count + count) % count) : nullptr;
}

int LevelController::GetCurrentSongIndex(const std::string& partOfId) const {
    const auto found = std::ranges::find_if(
        listSong, [&](const SongPtr& song) { return song->id.find(partOfId) != std::string::npos; });
    return found == listSong.end() ? -1 : int(found - listSong.begin());
}

std::vector<SongPtr> LevelController::GetWeekSong(int week) const {
    return Where(listSong, [&](const SongPtr& song) { return song->week == week; });
}

std::vector<SongPtr> LevelController::GetWeekSong(const std::string& weekId) const {
    return Where(listSong, [&](const SongPtr& song) { return song->weekId == weekId; });
}

std::vector<SongPtr> LevelController::GetWeekSong(int week, GameMode mode) const {
    return Where(GetWeekSong(week),
                 [&](const SongPtr& song) { return mode != GameMode::CharacterTestV2 || song->hasVocal; });
}

std::vector<SongPtr> LevelController::GetListSongRecommend(const SongPtr& after) const {
    if (!after) return {};
    const Songs others = Where(listSong, [&](const SongPtr& song) { return song->id != after->id; });
    Songs result = Where(others, [&](const SongPtr& song) { return song->weekId == after->weekId; });
    const auto append = [&](int most, const std::function<bool(const Song&)>& fits) {
        const Songs more = Where(others, [&](const SongPtr& song) {
            return fits(*song) && std::ranges::find(result, song) == result.end(); // no song twice
        });
        std::ranges::copy(RandomUtil::TakeRandom(more, most), std::back_inserter(result));
    };
    if (songData) {
        for (const auto& ids : {songData->listNewSongsID, songData->listHotSongsID})
            append(MAX_NEW_OR_HOT_SONGS, [&](const Song& song) { return Holds(ids, song.id); });
    }
    append(std::max(0, USUAL_RECOMMENDED_SONGS - int(result.size())), [](const Song&) { return true; });
    return result;
}

}
