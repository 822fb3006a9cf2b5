#include "game/progression/achievements/achievement.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/picture.h"
#include "engine/store/resources.h"
#include "game/catalogue/song.h"
#include "game/core/language.h"
#include "game/core/storage_registry.h"
#include "game/progression/achievements/play_filters.h"
#include "game/progression/achievements/song_filters.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "game/progression/activity/action_event.h"

namespace turnsong {

REGISTER(BaseAchievement)
REGISTER(GeneralAchievement)
REGISTER(HiddenAchievement)
REGISTER(LostGameAchievement)

// ---- what players see

std::string BaseAchievement::ReplaceKeywords(std::string text) const {
    for (const FilterPtr& filter : filters) text = filter->ReplaceKeywords(std::move(text));
    return text;
}

std::string BaseAchievement::Title() const { return ReplaceKeywords(Translated(title)); }
std::string BaseAchievement::Content() const {
    return ReplaceKeywords(Language::Choose(contents, Translated(content)));
}

const BaseAchievementFilter* BaseAchievement::FindAvatar() const {
    return usedSongOrWeekSprite ? FirstAvatarOf(filters) : nullptr;
}

bool BaseAchievement::UseAvatarAchievementFilter() const { return FindAvatar() != nullptr; }

std::shared_ptr<Picture> BaseAchievement::SecondaryIcon() const {
    if (const BaseAchievementFilter* avatar = FindAvatar()) return avatar->Icon();
    throw std::logic_error(Format("Achievement {} doesn't have any avatar achievement filter", id));
}

AchievementProgress BaseAchievement::Progress() const {
    AchievementProgress sum;
    for (const FilterPtr& filter : filters) {
        filter->SetAchievementId(id);
        const AchievementProgress one = filter->Progress();
        sum.Current += one.Current;
        sum.Target += one.Target;
    }
    return sum;
}

// ---- reaching an achievement

static AchievementStorage& Storage() { return StorageRegistry::Instance().GetAchievementStorage(); }

bool BaseAchievement::Collected() const { return Storage().IsCollected(id); }

bool BaseAchievement::PassesFilters(const GameActivity& activity) {
    const auto context = activity.Context();
    bool passes = true;
    for (const FilterPtr& filter : filters) {
        filter->SetAchievementId(id);
        passes &= filter->Check(*context);
    }
    return passes;
}

bool BaseAchievement::Collect(const GameActivity& activity) {
    if (!PassesFilters(activity)) return false;
    Storage().SetCollected(id);
    return true;
}

static bool IsSongSung(const GameActivity& activity) { // the tutorial doesn't count
    const auto* finished = dynamic_cast<const FinishedGameActivity*>(&activity);
    return finished && finished->Recorder->songId != Song::TutorialId;
}

// Whether a filter asks for an event of an animation. Achievements without such a filter ignore these events, because
// they come in the middle of a song, which may still be lost.
static bool AskForAction(const Filters& filters) {
    return std::ranges::any_of(filters, [](const FilterPtr& filter) {
        return dynamic_cast<const ActionEventFilter*>(filter.get()) || AskForAction(filter->GetTargets());
    });
}

bool GeneralAchievement::Check(const GameActivity& activity) {
    const bool isAction = dynamic_cast<const ActionEventActivity*>(&activity) != nullptr;
    return (isAction ? AskForAction(filters) : IsSongSung(activity)) && Collect(activity);
}

bool HiddenAchievement::Check(const GameActivity& activity) { return IsSongSung(activity) && Collect(activity); }

bool LostGameAchievement::Check(const GameActivity& activity) {
    return dynamic_cast<const LostGameActivity*>(&activity) && Collect(activity);
}

// ---- messages about unlocked game modes

AchievementPtr GeneralAchievement::ForMode(GameMode opened) {
    const Mode mode = ModeOf(opened);
    auto achievement = std::make_shared<GeneralAchievement>();
    achievement->id = mode.unlockNoticeId;
    achievement->icon = The<Resources>().Find<Picture>("art/achievements/unlock_mode_icon");
    achievement->title = Format("{} mode is unlocked", mode.unlockNoticeName);
    achievement->content = Format("You unlock {} mode! Let's enjoy!", mode.unlockNoticeName);
    achievement->filters = {StoryModeWeekFilter::ToClear(UnlockableMode::Of(opened).UnlockWeek())};
    achievement->show = false;
    return achievement;
}

}
