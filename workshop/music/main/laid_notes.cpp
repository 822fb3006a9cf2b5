#include "workshop/music/main/laid_notes.h"

#include "engine/base/json.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/store/files.h"

#include <algorithm>
#include <optional>

namespace music {

REGISTER(LaidNotes)

namespace {

struct LaidFile {
    std::vector<LaidNotes> songs;

    FIELDS(LaidFile, engine::NoBase, songs)
};
REGISTER(LaidFile)

constexpr double minRoom = 0.42; // minimum time between an extra note and other notes on its lane (s)

double RoomAt(double time, int lane, const std::vector<ChartNote>& notes) {
    double room = 99;
    for (const ChartNote& note : notes)
        if (note.lane == lane) room = std::min(room, std::max(note.time - time, time - note.time - note.length));
    return room;
}

std::optional<int> FindLane(double time, const std::vector<ChartNote>& notes) {
    std::optional<int> found;
    double least = 99;
    for (int lane = 0; lane < 4; ++lane) {
        const double room = RoomAt(time, lane, notes);
        if (room < minRoom || room >= least) continue;
        least = room;
        found = lane;
    }
    return found;
}

std::string FaultOf(const LaidNotes& laid, const std::vector<Piece>& pieces) {
    const auto song = std::ranges::find(pieces, laid.song, &Piece::id);
    if (song == pieces.end()) return "there is no song \"" + laid.song + "\"";
    const double end = song->passages.back().end;
    for (const double beat : laid.beats)
        if (beat < 0 || beat >= end)
            return engine::Format("beat {} lies outside of {}, which has {} beats", beat, laid.song, end);
    return "";
}

} // namespace

std::vector<LaidNotes> ReadLaidNotes(const std::filesystem::path& file, const std::vector<Piece>& pieces) {
    LaidFile all;
    engine::JsonContext context;
    context.fault = [&](const engine::Type& type, void* record) {
        return &type == &engine::TypeOf<LaidNotes>() ? FaultOf(*static_cast<const LaidNotes*>(record), pieces) : "";
    };
    const std::vector<std::string> faults =
        engine::ReadJson(engine::ReadFile(file), engine::TypeOf<LaidFile>(), &all, context, true);
    if (!faults.empty()) throw std::runtime_error(file.string() + ": " + faults[0]);
    return all.songs;
}

void Lay(const std::vector<LaidNotes>& all, Chart& chart) {
    if (chart.difficulty == Easy) return;
    for (const LaidNotes& laid : all) {
        if (laid.song != chart.song->id) continue;
        for (const double beat : laid.beats) {
            const double time = chart.song->Seconds(beat);
            if (const auto lane = FindLane(time, chart.notes))
                chart.notes.push_back({.time = time, .lane = *lane, .isPlayer = true, .beat = beat, .tag = laid.tag});
        }
    }
    std::ranges::stable_sort(chart.notes, {}, &ChartNote::time);
}

} // namespace music
