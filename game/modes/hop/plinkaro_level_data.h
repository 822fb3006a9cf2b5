#pragma once
#include "game/catalogue/level_data.h"

namespace turnsong {

// A tile of the road: a note of the chart, or a piece of a long one.
struct TileNode {
    float startTime = 0; // seconds of the song
    int noteId = 0;
    bool mustHit = false; // the player's note, not the opponent's
    float length = 0;     // seconds of the whole note
    std::string noteTag;
    bool isContinuation = false, isLastPiece = false; // in a long note: any piece after the first; the last piece
    bool isTaken = false;                             // it already has a platform, was sung or was skipped
    bool isFocusHandled = false;                      // the camera has already reacted to it
    TileNode *previous = nullptr, *next = nullptr;

    bool IsLong() const;
};

// A chart as tiles. The notes of the base class, which are for lanes, stay empty.
class PlinkaroLevelData : public LevelData {
public:
    std::vector<std::unique_ptr<TileNode>> listNotesData; // sorted by time

    void SwapData(); // exchanges the tiles of player and opponent
    bool HasTiles(bool mustHit) const;

protected:
    void LoadV1(const std::string& text) override;
    void LoadV2(const std::string& text) override;

private:
    void Take(const Chart&);
    void SplitLongNotes();
    void LinkNeighbours();
    void SortByTime();

    FIELDS(PlinkaroLevelData, LevelData)
};

}
