#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/gameplay/rules/lucky_item_manager.h"

namespace engine {
class Sound;
}

namespace turnsong {

// A kind of lucky item: how often it comes, and what it does for whom catches one.
struct LuckyItemInfo {
    LuckyItemType type = LuckyItemType::LuckyStar;
    int numberItemMax = -1;      // in a song; -1: no limit
    int probabilityActive = 100; // percent, each time that one could come
    float timeActivating = 10;   // seconds that it works; they pass during a pause, too
    std::shared_ptr<Template> itemTemplate;
    float scoreBoostRate = 0; // of the points, on top
    bool isNotLoseHpWhenTouchWrong = false;
    bool isNotLoseHPWhenMissNote = false;

    FIELDS(LuckyItemInfo, NoBase, type, numberItemMax, probabilityActive, timeActivating, itemTemplate, scoreBoostRate,
           isNotLoseHpWhenTouchWrong, isNotLoseHPWhenMissNote)
};

// One item. Once caught it stays beside the health bar and shows what it gives, for as long as it works.
class LuckyItem : public Component {
public:
    // ---- set in the template
    Vec2 offsetTouch{2, 2};  // half the size of the place where it can be caught
    Vec2 besideBar{0.2f, 0}; // its place when caught, from the right end of the health bar
    std::shared_ptr<Sound> activateSoundEff;
    Ref<Object> hint;    // how to catch it
    Ref<Label> txtGives; // "x1.5"
    Ref<Object> shield;  // it keeps the player's health

    void Init(const LuckyItemInfo&); // it appears; nothing is left of its last time
    void OnActivate();               // it is caught

    bool IsStarted() const { return state == State::Waiting; } // it can be caught
    bool IsActivating() const;
    bool IsFree() const { return !IsStarted() && !IsActivating(); }
    bool IsTouched(Vec2 touch) const;
    bool IsBesideBar() const { return slot >= 0; }
    int Slot() const { return slot; }
    const LuckyItemInfo& Info() const { return info; }

protected:
    static constexpr float smallScale = 0.5f; // beside the health bar

    void Step() override;
    void End(); // it is gone
    Vec3 PlaceBesideBar();
    void ShrinkThenPulse(float seconds); // as it does there

    virtual void OnAppear() {}
    virtual void OnCaught() {}

private:
    LuckyItemInfo info;
    enum class State { Gone, Waiting, Working } state = State::Gone;
    double timeStartActivating = 0; // real seconds
    int slot = -1;                  // of those beside the health bar, from above

    FIELDS(LuckyItem, Component, offsetTouch, besideBar, activateSoundEff, hint, txtGives, shield)
    OPERATIONS(OnActivate)
};

// Makes the items of one kind, below its object.
class LuckyItemController : public Component {
public:
    LuckyItemInfo itemInfo; // set in the scene

    void GenerateItem(); // if the limit and luck allow it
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

// All lucky items of a song.
class LuckyItems : public LuckyItemManager {
public:
    std::vector<Ref<LuckyItemController>> luckyItemsController; // set in the scene

    void GenerateLuckyItem(LuckyItemType) override;
    bool HandleTouch(Vec2 touch, bool isNoteDownToUp) override;
    float GetScoreBoost() const override;
    bool IsNotLoseHpWhenTouchWrong() const override;
    bool IsNotLoseHpWhenMissNote() const override;

    int FreeSlot() const; // beside the health bar

protected:
    void Wake() override { ins = this; }

private:
    std::vector<LuckyItem*> Items(bool (LuckyItem::*are)() const) const;

    FIELDS(LuckyItems, LuckyItemManager, luckyItemsController)
};

}
