#include "game/screens/achievements/achievement_item.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/progression/achievements/composite_filters.h"
#include "game/progression/achievements/play_filters.h"
#include "game/progression/achievements/song_filters.h"
#include "game/screens/achievements/achievement_center.h"
#include <algorithm>

namespace turnsong {

REGISTER(AchievementItemController)

// ---- display

static std::string DescribeRewards(const Rewards& rewards) {
    if (GameConfig::IS_REWARD_ACHIEVEMENT_ENABLED < 1) return "";
    const int offered = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    std::string lines;
    for (const auto& reward : rewards) {
        const bool isOfCustomSongs =
            reward->rewardType == RewardType::UNLOCK_BACKGROUND || reward->rewardType == RewardType::UNLOCK_MUSIC_SONG;
        if (isOfCustomSongs && offered == GameConfig::DISABLE_ALL) continue;
        std::string line = Translated(reward->Description());
        if (offered == GameConfig::CUSTOM_SONG_ENABLE)
            line = Replace(std::move(line), "Background", Translated("custom music of song"));
        lines += "\n" + line;
    }
    return lines.empty() ? "" : Translated("Reward:") + lines;
}

void AchievementItemController::Show(AchievementPtr shown) {
    achievement = std::move(shown);
    const bool isCollected = achievement->Collected();
    ShowFace(*achievement);
    txtReward->text = DescribeRewards(achievement->rewards);
    locked->SetActive(!isCollected);
    blur->SetActive(!isCollected);
    ShowProgress(isCollected);
    object->SetActive(true);
}

void AchievementItemController::ShowProgress(bool isCollected) {
    const AchievementProgress now = achievement->Progress();
    const bool isShown = !isCollected && now.Target > 0;
    progressContainer->SetActive(isShown);
    if (!isShown) return;
    progress->fillAmount = std::clamp(float(now.Current) / float(now.Target), 0.0f, 1.0f);
    txtProgressDetail->text = Format("{} / {}", now.Current, now.Target);
}

// ---- opening the page where it can be earned

// Returns the achievement's conditions, including those inside groups of conditions.
static Filters ConditionsOf(const BaseAchievement& achievement) {
    Filters all = achievement.filters;
    for (const FilterPtr& filter : achievement.filters) {
        if (!dynamic_cast<const GroupFilter*>(filter.get())) continue;
        const Filters targets = filter->GetTargets();
        all.insert(all.end(), targets.begin(), targets.end());
    }
    return all;
}

template<class T> static const T* FindFirst(const Filters& filters) {
    for (const FilterPtr& filter : filters)
        if (const auto* found = dynamic_cast<const T*>(filter.get())) return found;
    return nullptr;
}

void AchievementItemController::OnClick() {
    if (achievement->Collected() || !ModeSelectController::ins) return;
    const Filters conditions = ConditionsOf(*achievement);
    const auto* wholeWeek = FindFirst<StoryModeWeekFilter>(conditions);
    const auto* week = wholeWeek ? wholeWeek->weekFilter.get() : FindFirst<WeekFilter>(conditions);
    GameMode mode = wholeWeek ? GameMode::StoryMode : GameMode::FreePlay;
    if (const auto* asked = FindFirst<GameModeFilter>(conditions))
        mode = asked->playedInMode ? asked->Mode().value_or(GameMode::FreePlay) : GameMode::FreePlay;

    std::string page;
    if (mode == GameMode::StoryMode) {
        page = "StoryMode";
        TheLevel().currentWeek = week ? week->Week() : 0;
        if (week) TheLevel().screenName = page; // makes the page show the week even if it is locked
    } else if (mode == GameMode::FreePlay) {
        page = "FreePlay";
        if (const auto* filter = FindFirst<SongFilter>(conditions)) {
            const SongPtr song = filter->GetSong();
            if (!song) return;
            page = "search_" + song->songName;
        }
    } else return; // a tap opens no page for other modes
    if (auto* center = object->GetAbove<AchievementCenterController>()) {
        ModeSelectController::pageToReopen = center->object->name;
        center->object->SetActive(false);
    }
    ModeSelectController::ins->OpenSubScreen(page);
}

}
