#pragma once
#include "game/gameplay/music/music_controller.h"
#include "game/modes/hop/plinkaro_level_data.h"

namespace turnsong {

// The song of a run on the road. It hands out the tiles: the player's in order, the other one's when they are due. A tile
// that was taken isn't handed out again, also when the song goes back a little.
class PlinkaroMusicController : public MusicController {
public:
    void resetData(); // all of them can be taken again
    void SkipNoteToTime(float time) override;
    void DebugSeekNoteToTime(float time) override;

    using MusicController::GetNextNote;
    TileNode* GetNextNote(bool isMustHit);                 // none: there are no more
    TileNode* GetNextNoteTemp(bool isMustHit) const;       // the one that would be next
    TileNode* GetOpNoteByTime(float time, bool isMustHit); // one of the other side, if it is due

    PlinkaroLevelData& Tiles() const { return static_cast<PlinkaroLevelData&>(*levelData); }

protected:
    void LoadLevelData(const Song&, const StageMusic&) override;

private:
    int Find(bool isMustHit) const; // the next one's index, or the end

    int currentNoteIndex = -1; // the last one of the player's that was taken
    int currentOpNoteIndex = 0;

    FIELDS(PlinkaroMusicController, MusicController)
};

}
