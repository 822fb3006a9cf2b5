#pragma once
#include "game/ui/widgets/object_enable.h"

// What decides, besides flags, whether a part of the first screens is shown.
namespace turnsong {

// For the hub's buttons: the page is there that one leads to.
class PageCondition : public BaseObjectEnableCondition {
public:
    std::string page; // none: the button leads to a scene

    bool IsEnabled() const override;

    FIELDS(PageCondition, BaseObjectEnableCondition, page)
};

// The player has come to the end of a week of the story, or has not.
class WeekClearedCondition : public BaseObjectEnableCondition {
public:
    int week = 0;
    bool isNotYet = false;

    bool IsEnabled() const override;

    FIELDS(WeekClearedCondition, BaseObjectEnableCondition, week, isNotYet)
};

// The player has sung the whole story, whatever order he took its weeks in, or has not. Its lesson doesn't count.
class StorySungCondition : public BaseObjectEnableCondition {
public:
    bool isNotYet = false;

    bool IsEnabled() const override;

    FIELDS(StorySungCondition, BaseObjectEnableCondition, isNotYet)
};

// The hub's signs in groups. Once there are many, each group has a word above it.
class GroupsOfSigns : public Component {
public:
    std::vector<Ref<Object>> words, signs; // set in the scene: one of each for a group

protected:
    void LateStep() override;

private:
    FIELDS(GroupsOfSigns, Component, words, signs)
};

}
