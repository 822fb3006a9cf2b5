#pragma once
#include "game/gameplay/run/health_bar.h"
#include "game/modes/duel/duel_score_board.h"

namespace turnsong {

// Shows who leads a duel. What an own singer's player has lies above the middle of the screen and the opponent's below
// it, unless they sing the other way round. Nobody has a health here.
class TwoZorbelHealthBar : public HealthBar {
public:
    // set in the scene; faces, fill and slider are the base's
    Ref<Label> txtPlayerHealth, txtOpponentHealth; // points
    Ref<Label> txtPlayerScoreRatio, txtOpponentScoreRatio;

    void UpdateBar(const DuelScoreBoard&);

    void Increase(int) override {}
    void Decrease(float) override {}
    void Decrease(float, int) override {}
    void UpdateBar() override {}

protected:
    void Wake() override;

private:
    FIELDS(TwoZorbelHealthBar, HealthBar, txtPlayerHealth, txtOpponentHealth, txtPlayerScoreRatio, txtOpponentScoreRatio)
};

}
