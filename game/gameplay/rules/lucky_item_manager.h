#pragma once
#include "game/core/singleton.h"

namespace turnsong {

enum class LuckyItemType {
    LuckyStar,         // falls down the lanes
    LuckyStarItemBoost // waits beside the health bar
};
NAMED_VALUES(LuckyItemType, LuckyStar, LuckyStarItemBoost)

// Lucky items on the lanes, and what they do for a while. Scenes without one have no lucky items.
class LuckyItemManager : public TheOne<LuckyItemManager> {
public:
    virtual bool HandleTouch(Vec2 touch, bool isNoteDownToUp) = 0; // true when it caught an item
    virtual float GetScoreBoost() const = 0;
    virtual bool IsNotLoseHpWhenTouchWrong() const = 0;
    virtual bool IsNotLoseHpWhenMissNote() const = 0;
    virtual void GenerateLuckyItem(LuckyItemType) = 0; // if luck and the scene allow it

private:
    FIELDS(LuckyItemManager, Component)
};

}
