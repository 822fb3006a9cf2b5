#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/gameplay/rules/lucky_item_manager.h"

namespace engine {
class Sound;
}

namespace turnsong {

// A kind of lucky item: how often it appears, and what it does once it is caught.
struct LuckyItemInfo {
    LuckyItemType type = LuckyItemType::LuckyStar;
    int numberItemMax = -1;      // per song; -1 for no limit
    int probabilityActive = 100; // chance in percent, each time that an item could appear
    float timeActivating = 10;   // duration of the effect in seconds, which also pass while the song is paused
    TemplateWith<"LuckyItem"> itemTemplate;
    float scoreBoostRate = 0; // added to the score multiplier: 0.5 gives 50 % more points
    bool isNotLoseHpWhenTouchWrong = false;
    bool isNotLoseHPWhenMissNote = false;

    FIELDS(LuckyItemInfo, NoBase, type, numberItemMax, probabilityActive, timeActivating, itemTemplate, scoreBoostRate,
           isNotLoseHpWhenTouchWrong, isNotLoseHPWhenMissNote)
};

// One item. Once caught, it stays beside the health bar and shows its effect until that ends.
class LuckyItem : public Component {
public:
    // ---- set in the template
    // Half the size of the area in which a touch of a lane catches it; 0 if it only reacts to a tap on itself
    Vec2 offsetTouch{2, 2};
    Vec2 besideBar{0.2f, 0}; // the topmost place for items beside the health bar, relative to the bar's right end
    std::shared_ptr<Sound> activateSoundEff;
    Ref<Object> hint;    // tells the player how to catch the item
    Ref<Label> txtGives; // score multiplier, e.g. "x1.5"
    Ref<Object> shield;  // shown if the item protects the player's health

    void Init(const LuckyItemInfo&); // shows the item, new or reused
    void OnActivate();               // called when it is caught

    bool IsStarted() const { return state == State::Waiting; } // waits to be caught
    bool IsActivating() const;
    bool IsFree() const { return !IsStarted() && !IsActivating(); }
    bool IsTouched(Vec2 touch) const;
    bool IsBesideBar() const { return slot >= 0; }
    int Slot() const { return slot; }
    const LuckyItemInfo& Info() const { return info; }

protected:
    static constexpr float smallScale = 0.5f; // scale beside the health bar

    void Step() override;
    void End(); // hides the item, which can then be reused
    Vec3 PlaceBesideBar();
    void ShrinkThenPulse(float seconds); // the animation of a caught item

    virtual void OnAppear() {}
    virtual void OnCaught() {}

private:
    LuckyItemInfo info;
    enum class State { Gone, Waiting, Working } state = State::Gone;
    double timeStartActivating = 0; // when it was caught, in Clock::Real() time
    int slot = -1;                  // place beside the health bar, counted from the top; -1 for none

    FIELDS(LuckyItem, Component, offsetTouch, besideBar, activateSoundEff, hint, txtGives, shield)
    OPERATIONS(OnActivate)
};

// Creates the items of one kind, as children of its object.
class LuckyItemController : public Component {
public:
    LuckyItemInfo itemInfo; // set in the scene

    void GenerateItem(); // may do nothing, depending on the limit and on chance
    const std::vector<Ref<LuckyItem>>& AllLuckyItems() const { return luckyItems; }

protected:
    virtual int GetProbabilityActive() const { return itemInfo.probabilityActive; }

private:
    bool CanGenerateItem() const;
    LuckyItem& FreeItem();

    std::vector<Ref<LuckyItem>> luckyItems;
    int numberItemGenerated = 0;

    FIELDS(LuckyItemController, Component, itemInfo)
};

// The game's LuckyItemManager. Combines the lucky items of all kinds.
class LuckyItems : public LuckyItemManager {
public:
    std::vector<Ref<LuckyItemController>> luckyItemsController; // set in the scene

    void GenerateLuckyItem(LuckyItemType) override;
    bool HandleTouch(Vec2 touch, bool isNoteDownToUp) override;
    float GetScoreBoost() const override;
    bool IsNotLoseHpWhenTouchWrong() const override;
    bool IsNotLoseHpWhenMissNote() const override;

    int FreeSlot() const; // the topmost free place beside the health bar

protected:
    void Wake() override { ins = this; }

private:
    std::vector<LuckyItem*> Items(bool (LuckyItem::*are)() const) const;

    FIELDS(LuckyItems, LuckyItemManager, luckyItemsController)
};

}
