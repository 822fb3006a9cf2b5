#pragma once
#include "engine/ui/controls.h"
#include "game/flow/boards/leaderboard_records.h"

namespace turnsong {

// A player's row on a leaderboard. The current player's own row has other colours.
class LeaderboardItemController : public Component {
public:
    // ---- set in the template
    Ref<Label> txtOrder; // may be missing
    Ref<Label> txtPlayerName, textPlayerScore;
    Ref<Image> background; // may be missing
    Ref<Image> avatar;
    Color ownColor, otherColor;                       // background colours
    Color ownFigures{1, 1, 1}, otherFigures{1, 1, 1}; // text colours of rank and score
    Ref<Object> highlight;                            // shown on the player's own row; may be missing

    void Show(const LeaderboardPlayer&, int order);

    FIELDS(LeaderboardItemController, Component, txtOrder, txtPlayerName, textPlayerScore, background, avatar, ownColor,
           otherColor, ownFigures, otherFigures, highlight)
};

}
