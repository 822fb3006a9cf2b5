#include "game/modes/hop/plinkaro_level_data.h"
#include "engine/base/register.h"
#include "game/catalogue/chart_reader.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/gameplay/run/optional_notes.h"
#include "game/modes/hop/plinkaro_tuning.h"

namespace turnsong {

constexpr float step = PlinkaroTuning::LONG_NOTE_STEP;

bool TileNode::IsLong() const { return length > 2 * step; }

// Clears the tiles first, so that none of the last chart remain if this one can't be read.
void PlinkaroLevelData::LoadV1(const std::string& text) {
    listNotesData.clear();
    Take(ReadShortKeyChart(text, GameConfig::DEFAULT_BOX_SPEED));
}

void PlinkaroLevelData::LoadV2(const std::string& text) {
    DebugLog::Log("Loading data v2...");
    listNotesData.clear();
    Take(ReadSectionChart(text, GameConfig::DEFAULT_BOX_SPEED));
}

void PlinkaroLevelData::Take(const Chart& chart) {
    bpm = chart.bpm;
    offsetSpeed = chart.offsetSpeed;
    listBPMChanged = chart.tempoChanges;
    level = chart.level;
    for (const BoxBaseData& note : chart.notes) {
        // Leaves out events for the stage, and notes that nobody has to touch.
        if (note.note_id < 0 || IsOptional(note, noteMapping.get())) continue;
        listNotesData.push_back(std::make_unique<TileNode>(TileNode{.startTime = note.start_time,
                                                                    .noteId = note.note_id,
                                                                    .mustHit = note.mustHitSection,
                                                                    .length = note.length,
                                                                    .noteTag = note.note_tag}));
    }
    SplitLongNotes();
    LinkNeighbours();
    SortByTime();
}

void PlinkaroLevelData::SplitLongNotes() {
    std::vector<std::unique_ptr<TileNode>> pieces;
    for (auto& note : listNotesData) {
        if (note->length < 2 * step) {
            pieces.push_back(std::move(note));
            continue;
        }
        const int count = int(note->length / step);
        for (int i = 0; i < count; ++i) {
            auto& piece = pieces.emplace_back(std::make_unique<TileNode>(*note));
            piece->startTime += step * float(i);
            piece->isContinuation = i > 0;
            piece->isLastPiece = i == count - 1;
        }
    }
    listNotesData = std::move(pieces);
}

// Called before the tiles are sorted, so that the pieces of a long note stay neighbours even if other notes come
// between them.
void PlinkaroLevelData::LinkNeighbours() {
    for (std::size_t i = 1; i < listNotesData.size(); ++i) {
        listNotesData[i]->previous = listNotesData[i - 1].get();
        listNotesData[i - 1]->next = listNotesData[i].get();
    }
}

void PlinkaroLevelData::SortByTime() {
    std::ranges::stable_sort(listNotesData, {}, [](const auto& tile) { return tile->startTime; });
}

void PlinkaroLevelData::SwapData() {
    for (const auto& tile : listNotesData) tile->mustHit = !tile->mustHit;
}

bool PlinkaroLevelData::HasTiles(bool mustHit) const {
    return std::ranges::any_of(listNotesData, [&](const auto& tile) { return tile->mustHit == mustHit; });
}

REGISTER(PlinkaroLevelData)

}
