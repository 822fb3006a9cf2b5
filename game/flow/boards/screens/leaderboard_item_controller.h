#pragma once
#include "engine/ui/controls.h"
#include "game/flow/boards/leaderboard_records.h"

namespace turnsong {

// A player as a row of a board. The own one has other colours.
class LeaderboardItemController : public Component {
public:
    // ---- set in the template
    Ref<Label> txtOrder; // may be missing
    Ref<Label> txtPlayerName, textPlayerScore;
    Ref<Image> background, avatar;
    Color ownColor, otherColor;                       // of the background
    Color ownFigures{1, 1, 1}, otherFigures{1, 1, 1}; // of the order and the score
    Ref<Object> highlight;                            // of the own one; may be missing

    void Show(const LeaderboardPlayer&, int order);

    FIELDS(LeaderboardItemController, Component, txtOrder, txtPlayerName, textPlayerScore, background, avatar, ownColor,
           otherColor, ownFigures, otherFigures, highlight)
};

}
