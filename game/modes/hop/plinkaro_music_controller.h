#pragma once
#include "game/gameplay/music/music_controller.h"
#include "game/modes/hop/plinkaro_level_data.h"

namespace turnsong {

// The song of a run in the hopping mode. It hands out the tiles: the player's in order, the opponent's when they are
// due. No tile is handed out twice, even if the song goes back a little.
class PlinkaroMusicController : public MusicController {
public:
    void resetData(); // all tiles can be handed out again, the player's from the chart's `startTime` on
    void SkipNoteToTime(float time) override;
    void DebugSeekNoteToTime(float time) override;

    using MusicController::GetNextNote;
    TileNode* GetNextNote(bool isMustHit);                 // null if there are no more
    TileNode* GetNextNoteTemp(bool isMustHit) const;       // like GetNextNote, but doesn't take the tile
    TileNode* GetOpNoteByTime(float time, bool isMustHit); // a due tile of the side that isn't `isMustHit`, or null

    PlinkaroLevelData& Tiles() const { return static_cast<PlinkaroLevelData&>(*levelData); }

protected:
    void LoadLevelData(const Song&, const StageMusic&) override;

private:
    int Find(bool isMustHit) const; // index of the next tile of this side; the number of tiles if there is none

    int currentNoteIndex = -1; // the last tile that the player got or that was skipped; -1 for none
    int currentOpNoteIndex = 0;

    FIELDS(PlinkaroMusicController, MusicController)
};

}
