#pragma once
#include "game/catalogue/reward_data.h"
#include "game/progression/achievements/achievement_filter.h"

namespace turnsong {

// Something that the player can reach once, by one play or by many.
class BaseAchievement : public Asset {
public:
    std::string id; // a part of the keys under which its progress is stored
    std::shared_ptr<Picture> icon;
    Rewards rewards;
    bool usedSongOrWeekSprite = false; // it shows the singer of its song or week too
    std::string title, content;        // in English, with keywords: "Sing \"~songName~\""
    std::vector<std::string> contents; // by language, where the table of texts isn't enough
    Filters filters;                   // all of them have to be met, by the same news

    std::string Title() const;
    std::string Content() const;
    bool Collected() const;
    AchievementProgress Progress() const;    // of all filters together
    bool UseAvatarAchievementFilter() const; // whether there is a second icon
    std::shared_ptr<Picture> SecondaryIcon() const;

    virtual bool Check(const GameActivity&) = 0; // whether the news reach it
    virtual bool Show() const = 0;               // whether it is listed

protected:
    bool PassesFilters(const GameActivity&); // asks each of them: some count, whatever the others say
    bool Collect(const GameActivity&);       // if it passes them: remembers it
    virtual std::string ReplaceKeywords(std::string text) const;

private:
    const BaseAchievementFilter* FindAvatar() const;

    FIELDS(BaseAchievement, Asset, id, icon, rewards, usedSongOrWeekSprite, title, content, contents, filters)
};

using AchievementPtr = std::shared_ptr<BaseAchievement>;
using Achievements = std::vector<AchievementPtr>;

// For a song that was sung to its end, or an event that an animation tells.
class GeneralAchievement : public BaseAchievement {
public:
    bool show = true;

    static AchievementPtr ForMode(GameMode); // the news that it is open

    bool Check(const GameActivity&) override;
    bool Show() const override { return show; }

    FIELDS(GeneralAchievement, BaseAchievement, show)
};

// A secret until it is reached.
class HiddenAchievement : public BaseAchievement {
public:
    bool Check(const GameActivity&) override;
    bool Show() const override { return Collected(); }

    FIELDS(HiddenAchievement, BaseAchievement)
};

// For a lost run.
class LostGameAchievement : public BaseAchievement {
public:
    bool show = true;

    bool Check(const GameActivity&) override;
    bool Show() const override { return show; }

    FIELDS(LostGameAchievement, BaseAchievement, show)
};

}
