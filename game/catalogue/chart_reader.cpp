#include "game/catalogue/chart_reader.h"
#include "engine/base/text.h"
#include "game/catalogue/song_json.h"
#include <algorithm>

namespace turnsong {
using namespace SongJson;

REGISTER(Note)
REGISTER(Level)
REGISTER(LevelSong)

namespace {

constexpr int FASTEST_TEMPO = 10'000;
constexpr double FASTEST_SCROLL = 100; // as a multiple of the default speed
constexpr int BEATS_OF_A_SECTION = 4;

// Returns the value as it is written in the file, but without quotes.
std::string ReadTag(const Json& value) {
    if (value.is_number_float()) return ShowNumber(value.get<double>());
    return Replace(value.is_string() ? value.get<std::string>() : value.dump(), "\"", "");
}

int TempoOr(int otherwise, double tempo) { return tempo >= 1 && tempo <= FASTEST_TEMPO ? int(tempo) : otherwise; }
int UpToNever(std::int64_t count) { return int(std::min<std::int64_t>(count, NEVER)); }
bool IsScrollFactor(double speed) { return speed > 0 && speed <= FASTEST_SCROLL; }

void SortByTime(std::vector<BoxBaseData>& notes) {
    if (!std::ranges::is_sorted(notes, {}, &BoxBaseData::start_time))
        std::ranges::stable_sort(notes, {}, &BoxBaseData::start_time);
}

// ---- short keys

struct ShortKey {
    std::string_view code, name;
};
constexpr ShortKey SHORT_KEYS[] = {
    {"a1", "singer"},         {"b1", "start_time"}, {"c1", "min_length"}, {"d1", "max_length"}, {"e1", "num_note"},
    {"f1", "mustHitSection"}, {"g1", "track_1"},    {"h1", "note_id"},    {"i1", "sub_size_y"}, {"k1", "size_y"},
    {"l1", "extra_notes"},    {"n1", "length"},     {"o1", "notes"},      {"p1", "num"},        {"q1", "note_tag"}};

std::string_view NameOfKey(std::string_view key) {
    if (key.size() != 2 || key[1] != '1') return key;
    const auto found = std::ranges::find(SHORT_KEYS, key, &ShortKey::code);
    return found == std::end(SHORT_KEYS) ? key : found->name;
}

// Finds a value by its key, which can be shortened or written out.
const Json& FindShort(const Json& object, std::string_view name) {
    for (const auto& [key, value] : object.get_ref<const Json::object_t&>())
        if (NameOfKey(key) == name) return value;
    return missing;
}

// Charts were shortened by replacing the keys in the whole text, so tags have to be expanded, too.
std::string WriteOut(std::string text) {
    if (text.find('1') == text.npos) return text;
    for (const ShortKey& key : SHORT_KEYS) text = Replace(std::move(text), key.code, key.name);
    return text;
}

BoxBaseData ReadShortKeyNote(const Json& json) {
    ExpectObject(json, "a note");
    BoxBaseData note;
    for (const auto& [shortKey, value] : json.get_ref<const Json::object_t&>()) {
        if (value.is_null()) continue;
        const std::string_view key = NameOfKey(shortKey);
        if (key == "note_id") note.note_id = ReadInt(value);
        else if (key == "mustHitSection") note.mustHitSection = ReadBool(value);
        else if (key == "note_tag") note.note_tag = WriteOut(ReadTag(value));
        else if (key == "length") note.length = ReadSeconds(value);
        else if (key == "start_time") note.start_time = ReadSeconds(value);
        else if (key == "bpm") note.bpm = ReadInt(value);
        else if (key == "midi") note.midi = ReadInt(value);
    }
    return note;
}

// Notes can have a tempo mark. The tempo changes gradually from mark to mark, and reaches each one at its note's time.
std::vector<BPMInfo> TempoRamps(const std::vector<BoxBaseData>& notes, int baseTempo) {
    std::vector<BPMInfo> spans;
    BPMInfo next{.fromBpm = baseTempo};
    for (const BoxBaseData& note : notes) {
        if (!TempoOr(0, note.bpm)) continue;
        next.endTime = std::max(note.start_time, next.startTime);
        next.toBpm = note.bpm;
        const float beatSeconds = (next.endTime - next.startTime) * float(next.fromBpm);
        next.curStepAtEndTime = UpToNever(next.curStepAtStartTime + int(beatSeconds / 15));
        next.curBeatAtEndTime = UpToNever(next.curBeatAtStartTime + int(beatSeconds / 60));
        spans.push_back(next);
        next = {.startTime = next.endTime,
                .fromBpm = next.toBpm,
                .curStepAtStartTime = next.curStepAtEndTime,
                .curBeatAtStartTime = next.curBeatAtEndTime};
    }
    if (spans.empty()) return spans;
    next.endTime = NEVER;
    next.toBpm = next.fromBpm;
    next.curStepAtEndTime = next.curBeatAtEndTime = NEVER;
    spans.push_back(next);
    return spans;
}

// ---- sections

BoxBaseData ReadSectionNote(const Json& json, const Note& section) {
    const Json::array_t& values = ListIn(json, "a note");
    BoxBaseData note;
    note.start_time = ReadSeconds(At(values, 0), 1000);
    note.note_id = ReadInt(At(values, 1));
    note.length = ReadSeconds(At(values, 2), 1000);
    if (values.size() > 3) note.note_tag = ReadTag(values[3]);
    note.midi = values.size() > 4 ? ReadInt(values[4]) : note.note_id;
    note.mustHitSection = section.mustHitSection;
    note.gfSection = section.gfSection && note.note_id < 4;
    return note;
}

// Returns a span from each tempo change to the next one, and a span for the time before the first change.
std::vector<BPMInfo> TempoSteps(const std::vector<Note>& sections, int baseTempo) {
    std::vector<BPMInfo> spans;
    int tempo = baseTempo;
    float time = 0;
    std::int64_t beats = 0;
    for (const Note& section : sections) {
        const int newTempo = section.changeBPM ? TempoOr(tempo, section.bpm) : tempo;
        if (newTempo != tempo) {
            if (spans.empty() && time > 0) spans.push_back({.fromBpm = tempo, .toBpm = tempo});
            spans.push_back({.startTime = time,
                             .fromBpm = tempo,
                             .toBpm = newTempo,
                             .curStepAtStartTime = UpToNever(4 * beats),
                             .curBeatAtStartTime = UpToNever(beats)});
            tempo = newTempo;
        }
        const int sectionBeats = section.sectionBeats > 0 ? section.sectionBeats : BEATS_OF_A_SECTION;
        time += 60.0f / float(tempo) * 0.25f * (4.0f * float(sectionBeats));
        time = std::min(time, float(NEVER));
        beats += sectionBeats;
    }
    for (std::size_t i = 0; i < spans.size(); ++i) {
        const bool isLast = i + 1 == spans.size();
        spans[i].endTime = isLast ? time : spans[i + 1].startTime;
        spans[i].curStepAtEndTime = isLast ? NEVER : spans[i + 1].curStepAtStartTime;
        spans[i].curBeatAtEndTime = isLast ? NEVER : spans[i + 1].curBeatAtStartTime;
    }
    return spans;
}

}

Chart ReadShortKeyChart(std::string_view text, float boxSpeed) {
    const Json json = Parse(text);
    ExpectObject(json, "the chart");
    Chart chart;
    chart.minLength = ReadInt(FindShort(json, "min_length"));
    chart.numNote = ReadInt(FindShort(json, "num_note"));
    chart.bpm = TempoOr(DEFAULT_BPM, ReadInt(FindShort(json, "bpm")));
    const double offset = ReadDouble(FindShort(json, "speed_offset"));
    if (IsScrollFactor((boxSpeed + offset) / boxSpeed)) chart.offsetSpeed = float(offset);

    for (const Json& segment : ListIn(FindShort(json, "track_1"), "the track")) {
        ExpectObject(segment, "a segment");
        for (const Json& group : ListIn(FindShort(segment, "notes"), "a segment's notes"))
            for (const Json& note : ListIn(group, "a group of notes")) chart.notes.push_back(ReadShortKeyNote(note));
    }
    SortByTime(chart.notes);
    chart.tempoChanges = TempoRamps(chart.notes, chart.bpm);
    return chart;
}

Chart ReadSectionChart(std::string_view text, float boxSpeed) {
    const Json json = Parse(text);
    ExpectObject(json, "the chart");
    const Json& song = Find(json, "song");
    ExpectObject(song, "the song");
    Chart chart;
    chart.level = std::make_shared<LevelSong>();
    ReadTree(json, TypeOf<LevelSong>(), chart.level.get()); // ignores errors, which may be in fields that aren't used
    const Level& level = chart.level->song;
    chart.bpm = TempoOr(DEFAULT_BPM, level.bpm);
    if (IsScrollFactor(level.speed)) chart.offsetSpeed = (level.speed - 1) * boxSpeed;

    const Json::array_t& sections = ListIn(Find(song, "notes"), "the song's notes");
    int tempoMark = -1;
    for (std::size_t i = 0; i < sections.size(); ++i) {
        ExpectObject(sections[i], "a section");
        const Note& section = level.notes[i];
        if (section.changeBPM) tempoMark = section.bpm;
        for (const Json& json : ListIn(Find(sections[i], "sectionNotes"), "a section's notes")) {
            chart.notes.push_back(ReadSectionNote(json, section));
            chart.notes.back().bpm = std::exchange(tempoMark, -1);
        }
    }
    chart.numNote = int(chart.notes.size());
    SortByTime(chart.notes);
    chart.tempoChanges = TempoSteps(level.notes, chart.bpm);
    return chart;
}

}
