#pragma once
#include "game/core/game_mode.h"
#include "game/gameplay/music/bpm_tick.h"
#include "game/modes/powerups/lucky_item.h"

namespace turnsong {

// A star that falls along the lanes and hops to a neighbouring lane on the beat. The player catches it by touching its
// lane when it is near the judgement line.
class LuckyStarItem : public LuckyItem, public ITickListener {
public:
    // set in the template
    float speedRate = 2;                    // relative to the speed of notes
    int numBpmChangeLane = 2;               // beats between two hops
    float speedChangeLane = 3;              // sideways, in units per second
    float defaultPosY = 10;                 // height at which it appears
    GameMode gameMode = GameMode::FreePlay; // in a landscape mode, the star stays on its lane

    void Tick(int bpm) override;

protected:
    void OnAppear() override;
    void OnCaught() override;
    void Step() override;

private:
    float LaneX() const;

    int currentLane = 0;
    int tickCount = 0; // beats since the last hop
    float fallSpeed = 0;

    FIELDS(LuckyStarItem, LuckyItem, speedRate, numBpmChangeLane, speedChangeLane, defaultPosY, gameMode)
};

// Stars appear more often the less health the player has, and only one at a time.
class LuckyStarItemController : public LuckyItemController {
public:
    // ---- set in the scene, in percent
    int percentHp1 = 60, percentHp2 = 30; // health thresholds; 100 is full health
    // Chances of a star while the player's health is above percentHp1, above percentHp2, and below both
    int probability_hp1 = 2, probability_hp2 = 5, probability_hp3 = 10;

protected:
    int GetProbabilityActive() const override;

private:
    FIELDS(LuckyStarItemController, LuckyItemController, percentHp1, percentHp2, probability_hp1, probability_hp2,
           probability_hp3)
};

// A star that waits beside the health bar until it is touched.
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
