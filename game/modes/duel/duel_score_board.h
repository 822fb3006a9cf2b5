#pragma once
#include "engine/draw/picture.h"
#include "game/catalogue/level_data.h"
#include "game/core/judgements.h"

namespace turnsong {

// How many segments of a chart each side has to sing: a short note is one segment, and a long note has several, each as
// high as a short note. The side with fewer segments earns more for each, so that both can reach the same score.
struct DuelNoteStats {
    DuelNoteStats() = default;
    // If `isSwapped`, the chart's notes for the opponent count as the player's, and the other way round.
    DuelNoteStats(const Notes&, float boxSpeed, bool isSwapped);

    int playerSegments = 0, opponentSegments = 0;

    // Factors for the points of each side. They are rounded to two decimals, and add up to 2.
    float PlayerScoreRatio() const { return float(PlayerPercent()) / 100; }
    float OpponentScoreRatio() const { return float(200 - PlayerPercent()) / 100; }

private:
    int PlayerPercent() const;
};

int SegmentsOf(float height); // number of segments in a note, or in the part of it that was held; at least 1

// The hits, misses and points of one player of a duel.
class DuelPlayerScore : public HitCounts {
public:
    std::string shortName; // "P1" plays the lower half of the screen, "P2" the upper one
    std::shared_ptr<Picture> icon;
    float scoreRatio = 1;
    int segmentCount = 0; // number of segments in all notes of this player
    int combo = 0;        // hits since the last miss

    // Returns the points per segment, and adds those of the first segment. RegisterHold adds the others.
    int RegisterHit(BonusState);
    void RegisterHold(int points, int moreSegments);
    void RegisterMiss(); // also call this for a press without a note

    int Score() const;            // all points times scoreRatio, rounded
    std::string ToString() const; // for the log

private:
    int points = 0;
    int hitBalance = 0; // segments that were hit, minus misses
};

enum class DuelResult { Draw, FirstPlayerWin, SecondPlayerWin };

// The score of a duel. The first player is the one who sings the song's player part, in whichever half of the screen.
// The second player sings its opponent part.
struct DuelScoreBoard {
    DuelPlayerScore firstPlayer, secondPlayer;

    DuelResult Result() const;
    float FirstShare() const; // the first player's share of all points; 0.5 if there are none
};

}
