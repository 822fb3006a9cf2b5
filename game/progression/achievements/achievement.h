#pragma once
#include "game/catalogue/reward_data.h"
#include "game/progression/achievements/achievement_filter.h"

namespace turnsong {

// An achievement. The player can reach it once, with one play or with several.
class BaseAchievement : public Asset {
public:
    std::string id; // a part of the keys under which its progress is stored
    std::shared_ptr<Picture> icon;
    Rewards rewards;
    bool usedSongOrWeekSprite = false; // its card also shows the singer of its song or week
    std::string title, content;        // in English, with keywords: "Sing \"~songName~\""
    std::vector<std::string> contents; // one for each language; if there are none, `content` is translated
    Filters filters;                   // the same activity has to meet all of them

    std::string Title() const;
    std::string Content() const;
    bool Collected() const;
    AchievementProgress Progress() const;    // the sum of all filters
    bool UseAvatarAchievementFilter() const; // whether there is a second icon
    std::shared_ptr<Picture> SecondaryIcon() const;

    virtual bool Check(const GameActivity&) = 0; // checks an activity; returns whether it reaches the achievement
    virtual bool Show() const = 0;               // whether it is listed

protected:
    bool PassesFilters(const GameActivity&); // always checks all filters, because some count activities
    bool Collect(const GameActivity&); // if the activity passes the filters, stores that the achievement is reached
    virtual std::string ReplaceKeywords(std::string text) const;

private:
    const BaseAchievementFilter* FindAvatar() const;

    FIELDS(BaseAchievement, Asset, id, icon, rewards, usedSongOrWeekSprite, title, content, contents, filters)
};

using AchievementPtr = CheckedPtr<BaseAchievement>;
using Achievements = std::vector<AchievementPtr>;

// An achievement that is reached by finishing a song, or by an event that an animation sends.
class GeneralAchievement : public BaseAchievement {
public:
    bool show = true;

    static AchievementPtr ForMode(GameMode); // creates the one that is reached when this mode is unlocked

    bool Check(const GameActivity&) override;
    bool Show() const override { return show; }

    FIELDS(GeneralAchievement, BaseAchievement, show)
};

// An achievement that isn't listed until it is reached.
class HiddenAchievement : public BaseAchievement {
public:
    bool Check(const GameActivity&) override;
    bool Show() const override { return Collected(); }

    FIELDS(HiddenAchievement, BaseAchievement)
};

// An achievement that is reached by losing a song.
class LostGameAchievement : public BaseAchievement {
public:
    bool show = true;

    bool Check(const GameActivity&) override;
    bool Show() const override { return show; }

    FIELDS(LostGameAchievement, BaseAchievement, show)
};

}
