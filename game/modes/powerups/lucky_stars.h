#pragma once
#include "game/gameplay/music/bpm_tick.h"
#include "game/modes/powerups/lucky_item.h"

namespace turnsong {

// Falls from above the lanes and hops from one to the next to the beat. It is caught when it crosses the line.
class LuckyStarItem : public LuckyItem, public ITickListener {
public:
    // set in the template
    float speedRate = 2;       // of the notes' speed
    int numBpmChangeLane = 2;  // beats from hop to hop; 0: it keeps to its lane
    float speedChangeLane = 3; // units a second
    float defaultPosY = 10;    // where it comes from

    void Tick(int bpm) override;

protected:
    void OnAppear() override;
    void OnCaught() override;
    void Step() override;

private:
    float LaneX() const;

    int currentLane = 0;
    int tickCount = 0; // since the last hop
    float fallSpeed = 0;

    FIELDS(LuckyStarItem, LuckyItem, speedRate, numBpmChangeLane, speedChangeLane, defaultPosY)
};

// The less health the player has, the likelier a star. They come one at a time.
class LuckyStarItemController : public LuckyItemController {
public:
    // set in the scene, in percent
    int percentHp1 = 60, percentHp2 = 30;                               // of the full health
    int probability_hp1 = 2, probability_hp2 = 5, probability_hp3 = 10; // above the first, above the second, below

protected:
    int GetProbabilityActive() const override;

private:
    FIELDS(LuckyStarItemController, LuckyItemController, percentHp1, percentHp2, probability_hp1, probability_hp2,
           probability_hp3)
};

// Waits beside the health bar until it is touched.
class LuckyStarBoostItem : public LuckyItem {
public:
    // set in the template
    Ref<Sprite> iconOn, iconOff;
    Ref<Object> iconHand;

protected:
    void OnAppear() override;
    void OnCaught() override;
    void Step() override;

private:
    FIELDS(LuckyStarBoostItem, LuckyItem, iconOn, iconOff, iconHand)
};

}
