#pragma once
#include "game/gameplay/run/health_bar.h"
#include "game/modes/duel/duel_score_board.h"

namespace turnsong {

// Shows who leads a duel; there is no health. In the template, the parts for the first player of DuelScoreBoard are in
// the upper half, and those for the second in the lower half. They are exchanged if the first player plays the lower
// half.
class TwoZorbelHealthBar : public HealthBar {
public:
    // set in the template; faces, fill and slider are fields of the base class
    Ref<Label> txtPlayerHealth, txtOpponentHealth; // the players' points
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
