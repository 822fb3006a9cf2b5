#pragma once
#include "game/catalogue/level_data.h"

namespace turnsong {

// A step of the road: a note of the chart, or a piece of a long one.
struct TileNode {
    float startTime = 0; // seconds of the song
    int noteId = 0;
    bool mustHit = false; // whose it is, as the chart says
    float length = 0;     // seconds of the whole note
    std::string noteTag;
    bool isContinuation = false, isLastPiece = false; // of a long note
    bool isTaken = false;                             // it has a platform, or was sung
    bool isFocusHandled = false;                      // the view has looked for who sings it
    TileNode *previous = nullptr, *next = nullptr;

    bool IsLong() const;
};

// A chart as tiles. The notes that the lanes would need stay empty.
class PlinkaroLevelData : public LevelData {
public:
    std::vector<std::unique_ptr<TileNode>> listNotesData; // by time

    void SwapData(); // each tile is the other one's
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
