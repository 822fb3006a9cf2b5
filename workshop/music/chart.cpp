#include "workshop/music/chart.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace music {

namespace {

// The values of each array are for easy, normal, hard and hell.
constexpr double laneGaps[] = {0.45, 0.28, 0.16, 0.14};   // shortest time between two notes of a lane (s)
constexpr double shortestHolds[] = {0.75, 0.6, 0.5, 0.5}; // shorter tones are taps (s)
constexpr size_t maxAtOnce[] = {1, 2, 2, 2};
constexpr double holdBeats = 1.25;       // beats; shorter tones are taps at any tempo
constexpr double minGapAfterHold = 0.12; // time between a hold's end and the next note (s)
// After a hold, its lane stays free for this share of laneGaps, which is longest on easy: beginners need more time.
constexpr double laneGapShareAfterHold = 0.77;
constexpr double shortestTone = 0.12; // shortest time between two notes that one finger can play (s)
constexpr double newPhrase = 0.6;     // a rest after which a new phrase begins, whose tones can get other lanes (s)

// On hard and hell the sung notes aren't enough. Notes of the band are added until a chart has this many times the
// notes of the next easier one.
constexpr double harderBy[] = {0, 0, 1.2, 1.34};
constexpr size_t maxInReach = 3;     // limit for notes within the time of laneGaps, so that one lane stays free
constexpr double quickestGap = 0.08; // shortest time between notes on hell, unless the score sets it (s)

struct Candidate {
    const Note* note = nullptr;
    std::string tag;
    double time = 0, end = 0, weight = 0;
};

// How important a note is for the melody. Easier charts leave out the least important ones.
double Weight(const Piece& song, const Note& note) {
    const Bar& bar = song.BarAt(note.start);
    const double inBar = note.start - bar.start;
    const double inBeat = inBar - std::floor(inBar);
    double weight = inBar == 0 ? 4 : inBeat == 0 ? 3 : inBeat == 0.5 ? 2 : 1;
    if (bar.beats == 4 && inBar == 2) weight += 0.5;
    return weight + std::min(note.length, 2.0) * 0.6;
}

std::vector<Candidate> Collect(const Piece& song, bool isPlayer, Difficulty difficulty) {
    std::vector<Candidate> all;
    for (const Part& part : song.parts) {
        const bool isSung = isPlayer ? part.name == "player" || (part.name == "descant" && difficulty >= Hard) ||
                                           (part.name == "flurry" && difficulty == Hell)
                                     : part.name == "opponent" || part.name == "guests";
        if (!isSung) continue;
        const std::string tag = part.name == "guests" ? "guests" : "";
        for (const Note& note : part.notes) {
            all.push_back(
                {&note, tag, song.Seconds(note.start), song.Seconds(note.start + note.length), Weight(song, note)});
        }
    }
    std::ranges::stable_sort(all, [](const Candidate& a, const Candidate& b) {
        return a.time != b.time ? a.time < b.time : a.note->pitch < b.note->pitch;
    });
    return all;
}

// Takes the most important notes first, and leaves out those that are too close to one already taken. At most `most`
// start at the same moment.
std::vector<Candidate> Thin(const std::vector<Candidate>& all, double gap, size_t most) {
    std::vector<Candidate> byWeight = all;
    std::ranges::stable_sort(byWeight, std::greater(), &Candidate::weight);
    std::vector<Candidate> kept;
    for (const Candidate& sung : byWeight) {
        size_t together = 0;
        const bool fits = std::ranges::all_of(kept, [&](const Candidate& other) {
            if (other.time == sung.time) return ++together < most;
            return std::fabs(other.time - sung.time) > gap - 1e-6;
        });
        if (fits) kept.push_back(sung);
    }
    std::ranges::stable_sort(kept, [](const Candidate& a, const Candidate& b) {
        return a.time != b.time ? a.time < b.time : a.note->pitch < b.note->pitch;
    });
    return kept;
}

double GapOf(const Piece& song, Difficulty difficulty) {
    return song.gaps[difficulty] > 0 ? song.gaps[difficulty] : quickestGap;
}

bool IsEarlier(const Candidate& a, const Candidate& b) {
    return a.time != b.time ? a.time < b.time : a.note->pitch < b.note->pitch;
}

// Returns the band's notes while the player sings, those on the strongest beats first. Notes on equally strong beats
// aren't in order of time, but mixed, so that the first few are already spread over the song.
std::vector<Candidate> CollectBand(const Piece& song, const std::vector<Candidate>& sung) {
    std::vector<Candidate> all;
    for (const Part& part : song.parts) {
        if (IsSung(part.name)) continue;
        for (const Note& note : part.notes) {
            const double time = song.Seconds(note.start);
            const bool isMeanwhile = std::ranges::any_of(sung, [&](const Candidate& one) {
                return time > one.time - newPhrase / 2 && time < one.end - minGapAfterHold;
            });
            if (isMeanwhile) all.push_back({&note, "", time, time, std::floor(Weight(song, note))});
        }
    }
    std::ranges::stable_sort(all, IsEarlier);
    const auto spread = [&](const Candidate& one) {
        constexpr double golden = 0.618034;
        return std::fmod(double(&one - all.data()) * golden, 1.0);
    };
    std::vector<std::pair<double, Candidate>> ordered;
    for (const Candidate& one : all) ordered.emplace_back(spread(one) - one.weight, one);
    std::ranges::stable_sort(ordered, {}, &std::pair<double, Candidate>::first);
    std::ranges::transform(ordered, all.begin(), &std::pair<double, Candidate>::second);
    return all;
}

// Adds taps where the band plays notes, even during a held note, until there are as many notes as wanted.
void AddBand(const Piece& song, std::vector<Candidate>& kept, size_t wanted, Difficulty difficulty) {
    const std::vector<Candidate> band = CollectBand(song, kept);
    for (const size_t most : {size_t(1), maxAtOnce[difficulty]}) { // between the notes first, then together with them
        for (const Candidate& tone : band) {
            if (kept.size() >= wanted) break;
            size_t together = 0, near = 0;
            const bool fits = std::ranges::all_of(kept, [&](const Candidate& other) {
                const double apart = std::fabs(other.time - tone.time);
                near += apart < laneGaps[difficulty];
                return apart < 1e-6 ? ++together < most : apart > GapOf(song, difficulty) - 1e-6;
            });
            if (fits && near < maxInReach) kept.push_back(tone);
        }
    }
    std::ranges::stable_sort(kept, IsEarlier);
}

std::vector<Candidate> PlayersNotes(const Piece& song, Difficulty difficulty) {
    std::vector<Candidate> kept = Thin(Collect(song, true, difficulty), GapOf(song, difficulty), maxAtOnce[difficulty]);
    if (difficulty < Hard) return kept;
    const size_t easier = PlayersNotes(song, Difficulty(difficulty - 1)).size();
    AddBand(song, kept, size_t(std::ceil(double(easier) * harderBy[difficulty])), difficulty);
    return kept;
}

// Assigns the notes of one side to lanes. Within a phrase, a pitch stays on its lane, higher pitches are further right,
// and a note with another pitch than the last one gets another lane, all as far as lanes are free.
class Dealer {
public:
    explicit Dealer(double laneGap) : laneGap(laneGap) {}

    void BeginPhrase(std::vector<int> phrase) {
        std::ranges::sort(phrase);
        pitches = phrase;
        lastPitch = -1;
    }

    int Deal(double time, double length, int pitch) {
        // Each lane gets about a quarter of the phrase's notes.
        const auto same = std::ranges::equal_range(pitches, pitch);
        const double middle = double(same.begin() - pitches.begin()) + double(same.size()) / 2;
        int lane = int(middle * 4 / double(pitches.size()));
        const int direction = pitch >= lastPitch ? 1 : -1;
        if (lastPitch >= 0 && pitch != lastPitch && lane == lastLane) lane += direction;
        lane = FindFree(std::clamp(lane, 0, 3), direction, time, pitch != lastPitch);
        busyUntil[lane] = time + length;
        lastTimes[lane] = time;
        lastPitch = pitch;
        lastLane = lane;
        return lane;
    }

private:
    double laneGap;
    std::vector<int> pitches; // of the phrase, in ascending order
    double lastTimes[4] = {-9, -9, -9, -9}, busyUntil[4] = {-9, -9, -9, -9};
    int lastPitch = -1, lastLane = -1;

    int FindFree(int wanted, int direction, double time, bool mustMove) const {
        for (const int step : {0, direction, -direction, 2 * direction, -2 * direction, 3 * direction, -3 * direction}) {
            const int lane = wanted + step;
            if (lane < 0 || lane > 3 || (mustMove && lane == lastLane && lastPitch >= 0)) continue;
            if (time - lastTimes[lane] > laneGap - 1e-6 &&
                time > busyUntil[lane] + std::max(minGapAfterHold, laneGap * laneGapShareAfterHold) - 1e-6)
                return lane;
        }
        return wanted;
    }
};

// Adds notes to the chart, with their lanes. `kept` is sorted by time.
void Deal(Chart& chart, const std::vector<Candidate>& kept, bool isPlayer) {
    const Difficulty difficulty = chart.difficulty;
    Dealer dealer(laneGaps[difficulty]);
    double phraseEnd = -9;
    for (size_t i = 0; i < kept.size(); ++i) {
        if (kept[i].time > phraseEnd + newPhrase) {
            std::vector<int> pitches;
            double end = kept[i].end;
            for (size_t k = i; k < kept.size() && kept[k].time <= end + newPhrase; ++k) {
                pitches.push_back(kept[k].note->pitch);
                end = std::max(end, kept[k].end);
            }
            dealer.BeginPhrase(pitches);
        }
        phraseEnd = std::max(phraseEnd, kept[i].end);

        ChartNote note{.time = kept[i].time, .pitch = kept[i].note->pitch, .isPlayer = isPlayer};
        note.beat = kept[i].note->start;
        note.tag = kept[i].tag;
        const double held = kept[i].end - kept[i].time - minGapAfterHold;
        if (kept[i].note->length >= holdBeats && held >= shortestHolds[difficulty]) note.length = held;
        note.lane = dealer.Deal(note.time, note.length, note.pitch);
        chart.notes.push_back(note);
    }
}

void AddSide(Chart& chart, bool isPlayer) {
    const Difficulty difficulty = chart.difficulty;
    const Piece& song = *chart.song;
    if (isPlayer) return Deal(chart, PlayersNotes(song, difficulty), true);
    const Difficulty theirs = std::min(difficulty, Hard);
    Deal(chart, Thin(Collect(song, false, theirs), song.gaps[theirs], maxAtOnce[theirs]), false);
}

} // namespace

std::vector<Difficulty> DifficultiesOf(const Piece&) { return {Easy, Normal, Hard, Hell}; }

Chart MakeChart(const Piece& song, Difficulty difficulty) {
    Chart chart{.song = &song, .difficulty = difficulty, .speed = difficulty >= Hard ? song.scroll : 1};
    AddSide(chart, false);
    AddSide(chart, true);
    std::ranges::stable_sort(chart.notes, {}, &ChartNote::time);
    return chart;
}

Chart MakeVoiceChart(const Piece& song) {
    Chart chart{.song = &song, .difficulty = Hell};
    for (const bool isPlayer : {false, true}) {
        for (const Candidate& sung : Collect(song, isPlayer, Hell)) {
            const int pitch = sung.note->pitch;
            chart.notes.push_back({.time = sung.time,
                                   .length = (sung.end - sung.time) * toneShare,
                                   .lane = pitch % 4,
                                   .pitch = pitch,
                                   .isPlayer = isPlayer,
                                   .beat = sung.note->start,
                                   .tag = sung.tag});
        }
    }
    std::ranges::stable_sort(chart.notes, {}, &ChartNote::time);
    return chart;
}

Chart MakeTune(const Piece& song, Difficulty difficulty) {
    std::vector<Candidate> all = Collect(song, true, Normal);
    std::ranges::copy(Collect(song, false, Normal), std::back_inserter(all));
    const std::vector<Candidate> kept = Thin(all, std::max(song.gaps[difficulty], shortestTone), 1);
    Chart chart{.song = &song, .difficulty = difficulty};
    Deal(chart, kept, true);
    for (size_t i = 0; i < kept.size(); ++i) {
        const double sung = kept[i].end - kept[i].time,
                     free = i + 1 < kept.size() ? kept[i + 1].time - kept[i].time : sung;
        chart.notes[i].length = std::min(sung, free) * toneShare;
    }
    return chart;
}

std::string WriteChart(const Chart& chart) {
    const Piece& song = *chart.song;
    // A section is one bar and belongs to one side. Notes of the other side in the same bar go into an extra section
    // after the last bar, which works because notes carry their own time.
    struct Section {
        const Bar* bar = nullptr;
        bool isPlayer = false;
        std::vector<const ChartNote*> notes;
    };
    std::vector<Section> sections;
    for (const Bar& bar : song.bars) sections.push_back({&bar});
    Section aside[2] = {{&song.bars.back(), false}, {&song.bars.back(), true}};
    for (const ChartNote& note : chart.notes) {
        Section& section = sections[size_t(&song.BarAt(note.beat) - song.bars.data())];
        if (section.notes.empty()) section.isPlayer = note.isPlayer;
        (section.isPlayer == note.isPlayer ? section : aside[note.isPlayer]).notes.push_back(&note);
    }
    for (const Section& section : aside) {
        if (!section.notes.empty()) sections.push_back(section);
    }

    char text[128];
    int tempo = song.bars.front().tempo;
    std::snprintf(text, sizeof text, R"(", "bpm": %d, "speed": %g, "notes": [)", tempo, chart.speed);
    std::string json = R"({"song": {"song": ")" + song.id + text;
    for (const Section& section : sections) {
        std::snprintf(text, sizeof text, R"(%s{"sectionBeats": %d, "mustHitSection": %s, )",
                      json.ends_with('[') ? "\n" : ",\n", section.bar->beats, section.isPlayer ? "true" : "false");
        json += text;
        if (std::exchange(tempo, section.bar->tempo) != section.bar->tempo) {
            json += R"("changeBPM": true, "bpm": )" + std::to_string(tempo) + ", ";
        }
        json += R"("sectionNotes": [)";
        for (const ChartNote* note : section.notes) {
            std::snprintf(text, sizeof text, R"(%s[%.1f, %d, %.1f, ")", json.ends_with('[') ? "" : ", ",
                          note->time * 1000, note->lane, note->length * 1000);
            json += text + note->tag + "\", " + std::to_string(note->pitch) + "]";
        }
        json += "]}";
    }
    return json + "\n]}}\n";
}

} // namespace music
