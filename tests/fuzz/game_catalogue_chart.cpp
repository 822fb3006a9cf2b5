#include "game/catalogue/chart_reader.h"
#include "game/catalogue/chart_rules.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>

using namespace turnsong;

// Every chart that was read must be playable: notes have finite times and are sorted, and each tempo span begins where
// the last one ends.
static void Check(const Chart& chart) {
    const auto expect = [](bool holds) {
        if (!holds) std::abort();
    };
    expect(std::ranges::is_sorted(chart.notes, {}, &BoxBaseData::start_time));
    expect(std::ranges::all_of(chart.notes, [](const BoxBaseData& note) {
        return std::isfinite(note.start_time) && std::isfinite(note.length);
    }));
    expect(chart.bpm > 0 && std::isfinite(chart.offsetSpeed) && chart.offsetSpeed > -1);
    float time = 0;
    int step = 0;
    for (const BPMInfo& span : chart.tempoChanges) {
        expect(span.startTime == time && span.endTime >= time && span.fromBpm > 0 && span.toBpm > 0);
        expect(span.curStepAtStartTime == step && span.curStepAtEndTime >= step && span.curBeatAtEndTime >= 0);
        time = span.endTime;
        step = span.curStepAtEndTime;
    }

    Notes notes;
    for (const BoxBaseData& note : chart.notes) notes.push_back(std::make_shared<BoxBaseData>(note));
    Random random;
    CombineNotes(notes, [](float) { return 0.2f; }, random);
    ChooseMainNotes(notes, 0.1f);
    SortingOffsets(chart.notes, 6, 1);
}

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    for (const auto read : {ReadShortKeyChart, ReadSectionChart}) {
        try {
            Check(read({bytes, size}, 1));
        } catch (const ChartError&) {
        }
    }
    return 0;
}
