#pragma once
#include "game/ui/widgets/object_enable.h"

// Conditions for showing objects, mostly on the home screen and in the hub. Scenes use them with ObjectEnableController
// or ObjectEnableManager.
namespace turnsong {

// True if the hub has the page that a button opens.
class PageCondition : public BaseObjectEnableCondition {
public:
    std::string page; // empty if the button opens a scene instead

    bool IsEnabled() const override;

    FIELDS(PageCondition, BaseObjectEnableCondition, page)
};

// True if the player has completed a week of the story or, with `isNotYet`, if they haven't.
class WeekClearedCondition : public BaseObjectEnableCondition {
public:
    int week = 0;
    bool isNotYet = false;

    bool IsEnabled() const override;

    FIELDS(WeekClearedCondition, BaseObjectEnableCondition, week, isNotYet)
};

// True if the player has completed all weeks of the story or, with `isNotYet`, if they haven't. The tutorial doesn't
// count.
class StorySungCondition : public BaseObjectEnableCondition {
public:
    bool isNotYet = false;

    bool IsEnabled() const override;

    FIELDS(StorySungCondition, BaseObjectEnableCondition, isNotYet)
};

// Groups the hub's game mode buttons, which are called signs. If there are many, each group gets a heading.
class GroupsOfSigns : public Component {
public:
    std::vector<Ref<Object>> words, signs; // set in the scene: a heading for each group, and the parent of its signs

protected:
    void LateStep() override;

private:
    FIELDS(GroupsOfSigns, Component, words, signs)
};

}
