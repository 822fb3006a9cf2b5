#pragma once
#include "game/core/singleton.h"

namespace turnsong {

enum class LuckyItemType {
    LuckyStar,         // falls down the lanes
    LuckyStarItemBoost // waits beside the health bar
};
NAMED_VALUES(LuckyItemType, LuckyStar, LuckyStarItemBoost)

// Manages the lucky items on the lanes and their temporary effects. Scenes without a manager have no lucky items.
class LuckyItemManager : public TheOne<LuckyItemManager> {
public:
    virtual bool HandleTouch(Vec2 touch, bool isNoteDownToUp) = 0; // returns true if it caught an item
    virtual float GetScoreBoost() const = 0;
    virtual bool IsNotLoseHpWhenTouchWrong() const = 0;
    virtual bool IsNotLoseHpWhenMissNote() const = 0;
    virtual void GenerateLuckyItem(LuckyItemType) = 0; // may do nothing, depending on chance and the scene

private:
    FIELDS(LuckyItemManager, Component)
};

}
