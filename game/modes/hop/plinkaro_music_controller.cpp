#include "game/modes/hop/plinkaro_music_controller.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

void PlinkaroMusicController::LoadLevelData(const Song& song, const StageMusic& stage) {
    levelData = object->GetOrAdd<PlinkaroLevelData>();
    const std::string chart = song.GetFileId() + TheLevel().gameDifficultyText();
    if (!levelData->Init(chart, stage.noteDatas, stage.noteMappingData))
        onFailed.Invoke("The chart can't be read: " + chart);
    resetData();
}

void PlinkaroMusicController::resetData() {
    const auto& tiles = Tiles().listNotesData;
    for (const auto& tile : tiles) tile->isTaken = tile->isFocusHandled = false;
    const auto isEarly = [this](const auto& tile) { return tile->startTime < levelData->startTime; };
    currentNoteIndex = int(std::ranges::count_if(tiles, isEarly)) - 1;
    currentOpNoteIndex = 0;
}

void PlinkaroMusicController::SkipNoteToTime(float time) {
    const auto& tiles = Tiles().listNotesData;
    for (int i = 0; i < int(tiles.size()) && tiles[i]->startTime < time; ++i) {
        if (std::exchange(tiles[i]->isTaken, true)) continue;
        currentNoteIndex = std::max(currentNoteIndex, i);
    }
}

void PlinkaroMusicController::DebugSeekNoteToTime(float time) {
    resetData();
    SkipNoteToTime(time);
}

int PlinkaroMusicController::Find(bool isMustHit) const {
    const auto& tiles = Tiles().listNotesData;
    int i = currentNoteIndex + 1;
    while (i < int(tiles.size()) && (tiles[i]->mustHit != isMustHit || tiles[i]->isTaken)) ++i;
    return i;
}

TileNode* PlinkaroMusicController::GetNextNote(bool isMustHit) {
    TileNode* next = GetNextNoteTemp(isMustHit);
    if (!next) return nullptr;
    currentNoteIndex = Find(isMustHit);
    next->isTaken = true;
    return next;
}

TileNode* PlinkaroMusicController::GetNextNoteTemp(bool isMustHit) const {
    const int next = Find(isMustHit);
    return next < int(Tiles().listNotesData.size()) ? Tiles().listNotesData[next].get() : nullptr;
}

// Before currentOpNoteIndex, all of the opponent's tiles are already taken.
TileNode* PlinkaroMusicController::GetOpNoteByTime(float time, bool isMustHit) {
    const auto& tiles = Tiles().listNotesData;
    for (int& i = currentOpNoteIndex; i < int(tiles.size()) && tiles[i]->startTime < time; ++i) {
        if (tiles[i]->mustHit == isMustHit || tiles[i]->isTaken) continue;
        tiles[i]->isTaken = true;
        return tiles[i].get();
    }
    return nullptr;
}

REGISTER(PlinkaroMusicController)

}
