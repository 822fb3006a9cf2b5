#pragma once
#include "engine/draw/picture.h"
#include "game/catalogue/level_data.h"
#include "game/core/judgements.h"

namespace turnsong {

// How a chart is split between the song's own singer and the opponent, measured in heights of a short note: a long note
// weighs as much as it is long. Who has fewer earns more for each, so that both can end with the same score.
struct DuelNoteStats {
    DuelNoteStats() = default;
    // `isSwapped`: the opponent's notes of the chart are the singer's.
    DuelNoteStats(const Notes&, float boxSpeed, bool isSwapped);

    int playerSegments = 0, opponentSegments = 0;

    float PlayerScoreRatio() const { return float(PlayerPercent()) / 100; } // both have two decimals, and add up to 2
    float OpponentScoreRatio() const { return float(200 - PlayerPercent()) / 100; }

private:
    int PlayerPercent() const;
};

int SegmentsOf(float height); // of a note, or of what was held of it; at least one

// What the player of one part has done.
class DuelPlayerScore : public HitCounts {
public:
    std::string shortName; // "P1" sings below, "P2" above
    std::shared_ptr<Picture> icon;
    float scoreRatio = 1;
    int segmentCount = 0; // of the part
    int combo = 0;        // hits since the last miss

    int RegisterHit(BonusState); // the points of each note height, of which the first is earned already
    void RegisterHold(int points, int moreSegments);
    void RegisterMiss(); // or a press where no note was

    int Score() const;            // rounded once, not at each hit
    std::string ToString() const; // for the log

private:
    int points = 0;
    int hitBalance = 0; // heights of notes that were hit, less what was missed
};

enum class DuelResult { Draw, FirstPlayerWin, SecondPlayerWin };

// The score of a duel. First is who sings the song's own singer, in whichever half of the screen.
struct DuelScoreBoard {
    DuelPlayerScore firstPlayer, secondPlayer;

    DuelResult Result() const;
    float FirstShare() const; // of all points; half, as long as there are none
};

}
