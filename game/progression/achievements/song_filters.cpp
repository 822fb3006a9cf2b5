#include "game/progression/achievements/song_filters.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/draw/picture.h"
#include "game/catalogue/level_controller.h"
#include "game/core/content_fault.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/mode_table.h"
#include "game/core/storage_registry.h"
#include <algorithm>

namespace turnsong {

REGISTER(WeekFilter)
REGISTER(SongFilter)
REGISTER(StoryModeWeekFilter)

std::string WeekToOrdinal(int week) {
    const bool isEnglish = GameConfig::SETTING_LANGUAGE_ENABLE == 0 || Language::Current() == Language::ENGLISH;
    return isEnglish && week > 0 ? CommonExtensions::ToOrdinal(week) : std::to_string(week);
}

// If the song or week doesn't exist, its keywords are removed from the text.
static std::string FillIn(std::string text, const SongPtr& song) {
    text = Replace(std::move(text), "~singer~", song ? Translated(song->singer) : "");
    return Replace(std::move(text), "~week~", song ? std::to_string(song->week) : "");
}

static std::shared_ptr<Picture> IconOf(const SongPtr& song) { return song ? song->opCharacterIcon : nullptr; }

// ---- a week

std::shared_ptr<WeekFilter> WeekFilter::Of(int week) {
    auto filter = std::make_shared<WeekFilter>();
    filter->week = week;
    return filter;
}

SongPtr WeekFilter::GetFirstSong() const {
    if (!useWeekId && !weekId.empty()) LogContentFault(*this, "weekId", "is ignored, because useWeekId isn't true");
    const auto songs = useWeekId ? TheLevel().GetWeekSong(weekId) : TheLevel().GetWeekSong(week);
    if (!songs.empty()) return songs.front();
    // The current song list may be only a part of the catalogue.
    const auto& all = TheLevel().listAllSongs;
    const auto belongs = [&](const SongPtr& song) { return useWeekId ? song->weekId == weekId : song->week == week; };
    const auto found = std::ranges::find_if(all, belongs);
    if (found != all.end()) return *found;
    if (useWeekId) LogContentFault(*this, "weekId", Format("there is no week \"{}\"", weekId));
    else LogContentFault(*this, "week", Format("there is no week {}", week));
    return nullptr;
}

int WeekFilter::Week() const {
    const SongPtr song = GetFirstSong();
    return song ? song->week : -1;
}

bool WeekFilter::Fits(const MatchRecorder& record) {
    return GetFirstSong() && (useWeekId ? record.weekId == weekId : record.week == week);
}

std::string WeekFilter::Description() const {
    return Format(Translated("Play at {0} week"), useWeekId ? weekId : WeekToOrdinal(week));
}

std::string WeekFilter::ReplaceKeywords(std::string text) const { return FillIn(std::move(text), GetFirstSong()); }
std::shared_ptr<Picture> WeekFilter::Icon() const { return IconOf(GetFirstSong()); }

// ---- a song

SongPtr SongFilter::GetSong() const {
    const auto& songs = TheLevel().listSong;
    if (!targetSpecificSong) {
        if (!songId.empty()) LogContentFault(*this, "songId", "is ignored, because targetSpecificSong isn't true");
        if (songIndex >= 0 && songIndex < int(songs.size())) return songs[songIndex];
        LogError("Song filter {0} has index is out of range{1}", name, songIndex);
        return songs.empty() ? nullptr : songs.back();
    }
    if (const SongPtr song = TheLevel().GetSong(songId)) return song;
    if (const SongPtr song = TheLevel().FindSong(songId)) return song;
    LogContentFault(*this, "songId", Format("there is no song \"{}\"", songId));
    return nullptr;
}

bool SongFilter::Fits(const MatchRecorder& record) {
    const SongPtr song = GetSong();
    return song && record.songId == song->id;
}

std::string SongFilter::Description() const {
    const SongPtr song = GetSong();
    return Format(Translated("Play {0} song"), song ? song->songName : "");
}

std::shared_ptr<Picture> SongFilter::Icon() const { return IconOf(GetSong()); }

std::string SongFilter::ReplaceKeywords(std::string text) const {
    const SongPtr song = GetSong();
    return FillIn(Replace(std::move(text), "~songName~", song ? song->songName : ""), song);
}

// ---- a whole week of the story

std::shared_ptr<StoryModeWeekFilter> StoryModeWeekFilter::ToClear(int week) {
    auto filter = std::make_shared<StoryModeWeekFilter>();
    filter->weekFilter = WeekFilter::Of(week);
    return filter;
}

bool StoryModeWeekFilter::Check(const IFilterContext& context) {
    const MatchRecorder* record = PlayIn(context);
    if (!record || record->isTryWeek) return false;
    const GameMode mode = record->GetGameMode();
    // Without a missFilter, this filter announces an unlocked game mode, and only the normal story unlocks those.
    if (missFilter ? !ModeOf(mode).isStory : mode != GameMode::StoryMode) return false;
    if (!weekFilter->Check(context)) return false;
    if (!missFilter) return record->isClearWeek;
    AchievementStorage& storage = StorageRegistry::Instance().GetAchievementStorage();
    if (!missFilter->Check(context)) {
        if (mode == GameMode::StoryMode) storage.RemoveNoMissSong(record->week, record->songId);
        return false;
    }
    // The list may contain songs that a newer catalogue has moved out of this week.
    const auto sungWell = storage.AddNoMissSong(record->week, record->songId);
    const auto isSungWell = [&](const SongPtr& song) { return std::ranges::find(sungWell, song->id) != sungWell.end(); };
    return record->isClearWeek && std::ranges::all_of(TheLevel().GetWeekSong(record->week), isSungWell);
}

Filters StoryModeWeekFilter::GetTargets() const {
    return missFilter ? Filters{weekFilter, missFilter} : Filters{weekFilter};
}

std::string StoryModeWeekFilter::Description() const {
    return Format(Translated("{0} and unlock it in the Story Mode"), weekFilter->Description());
}

}
