#include "workshop/music/check.h"

#include "workshop/music/loudness.h"
#include "workshop/music/trial.h"

#include <algorithm>
#include <iomanip>
#include <ostream>

namespace music {

namespace {

// Limits for charts on easy, normal, hard and hell.
constexpr double maxPerSecond[] = {3, 5.5, 12, 14};    // notes per second in the busiest four seconds
constexpr double minGap[] = {0.34, 0.15, 0.08, 0.075}; // s
constexpr double minLaneGap[] = {0.34, 0.1, 0.1, 0.1};
constexpr double longestRun[] = {18, 20, 25, 30}; // s without a rest

constexpr double shortestSong = 60, longestSong = 100, shortestEnding = 1.5; // s
constexpr double earliestNote = 2, latestNote = 8; // s: time to see the first note coming, but no long wait
constexpr size_t songsOfWeek = 3;
constexpr double maxLeftOnHell = 7;                // a good player's health must fall this low (30 is full)
constexpr int minNotes[] = {0, 99, 132, 204, 160}; // on normal, by place in the story; later songs use the last value
constexpr int minHolds = 4;       // on normal and above, because each line of the melody ends with a long tone
constexpr double longestWait = 6; // s between the player's notes
constexpr double nearly = 0.97;   // least notes per second of a harder chart, as a share of the easier one's
constexpr double lift = 3;        // LU by which a chorus must be louder than the verse before it

constexpr double beginner = 0.060, regular = 0.030, expert = 0.015; // standard deviation of their touches (s)

struct Trial {
    Chart chart;
    Spawned spawned;
    Measures measures;
    Outcome beginner, regular, expert;
};

Trial Try(const Piece& song, Difficulty difficulty) {
    Trial trial{.chart = MakeChart(song, difficulty)};
    trial.spawned = Spawn(trial.chart);
    trial.measures = Measure(trial.chart, trial.spawned);
    trial.beginner = SimulatePlays(trial.spawned, beginner);
    trial.regular = SimulatePlays(trial.spawned, regular);
    trial.expert = SimulatePlays(trial.spawned, expert);
    return trial;
}

void Print(const Trial& trial, std::ostream& out) {
    const Measures& m = trial.measures;
    int lanes[4] = {};
    for (const ChartNote& note : trial.spawned.notes) ++lanes[note.lane];
    const auto outcome = [](const Outcome& outcome) {
        std::ostringstream text;
        text << std::fixed << std::setprecision(1) << outcome.accuracy << "/" << std::setprecision(0) << outcome.lowest;
        return text.str();
    };
    out << std::left << std::setw(18) << trial.chart.song->title << std::setw(8)
        << difficultyNames[trial.chart.difficulty] << std::right << std::fixed << std::setprecision(2) << std::setw(5)
        << m.notes << std::setw(7) << m.perSecond << std::setw(7) << m.busiest << std::setw(7) << m.shortestGap
        << std::setw(7) << m.shortestLaneGap << std::setw(7) << m.chords << std::setw(6) << m.holds
        << std::setprecision(1) << std::setw(7) << m.longestRun << std::setw(6) << m.ending << std::setw(7)
        << trial.spawned.hiddenCalls << "  " << lanes[0] << " " << lanes[1] << " " << lanes[2] << " " << lanes[3]
        << "   " << outcome(trial.beginner) << "  " << outcome(trial.regular) << "  " << outcome(trial.expert) << "\n";
}

class Checker {
public:
    explicit Checker(std::ostream& out) : out(out) {}
    bool isFine = true;

    void Expect(bool holds, const Trial& trial, const char* fault) {
        if (holds) return;
        out << "  ! " << trial.chart.song->title << " on " << difficultyNames[trial.chart.difficulty] << ": " << fault
            << "\n";
        isFine = false;
    }

    void CheckAlone(const Trial& trial) {
        const Measures& m = trial.measures;
        const Difficulty difficulty = trial.chart.difficulty;
        const Piece& song = *trial.chart.song;
        const double length = song.Length();
        Expect(length >= shortestSong && length <= longestSong, trial,
               "the song is shorter than 60 seconds, or longer than 100");
        Expect(m.ending >= shortestEnding, trial, "the music ends within 1.5 s after the last note");
        Expect(m.notes > 0 && trial.chart.notes[0].time >= earliestNote, trial,
               "the first note comes within 2 s, so that nobody sees it fall");
        Expect(m.firstNote <= latestNote, trial, "the player has nothing to do for 8 seconds");
        Expect(m.longestWait <= longestWait, trial, "the player waits for more than 6 seconds between two notes");
        Expect(trial.spawned.dropped == 0, trial, "some notes that are written aren't played");
        Expect(trial.spawned.leftToChance == 0, trial, "notes are left out at random");
        Expect(m.busiest <= maxPerSecond[difficulty], trial, "too many notes in four seconds");
        Expect(m.shortestGap >= minGap[difficulty], trial, "two notes follow too quickly");
        Expect(m.shortestLaneGap >= minLaneGap[difficulty], trial, "two notes of a lane follow too quickly");
        Expect(m.longestRun <= longestRun[difficulty], trial, "the player needs a rest");
        Expect(difficulty != Easy || m.chords == 0, trial, "two notes come at once");
        Expect(difficulty == Easy || m.holds >= minHolds, trial, "fewer than 4 notes are held");
        Expect(difficulty != Hard || trial.regular.passed >= 0.9, trial, "a good player doesn't win it");
        Expect(difficulty != Hell || song.place == 0 || trial.regular.lowest <= maxLeftOnHell, trial,
               "a good player needn't fight");
        Expect(difficulty != Hell || trial.regular.passed > 0, trial, "a good player can't win it");
        for (int lane = 0; lane < 4; ++lane) {
            const auto count = std::ranges::count(trial.spawned.notes, lane, &ChartNote::lane);
            Expect(count * 10 >= m.notes, trial, "a lane has less than a tenth of the notes");
        }
    }

    void CheckHarder(const Trial& before, const Trial& trial, const char* rule) {
        Expect(trial.measures.perSecond > nearly * before.measures.perSecond, trial, rule);
        const bool isSameSong = trial.chart.song == before.chart.song && trial.chart.difficulty > Normal;
        const double more = trial.chart.difficulty == Hell ? 4 / 3.0 : 1.1;
        Expect(!isSameSong || trial.measures.notes >= more * before.measures.notes, trial,
               "asks for hardly a note more");
        Expect(trial.beginner.accuracy < before.beginner.accuracy + 1, trial, rule);
    }

private:
    std::ostream& out;
};

} // namespace

bool CheckCharts(const std::vector<Piece>& songs, std::ostream& out) {
    out << "song              chart   notes    /s   peak    gap   lane chords holds    run   end hidden  lanes        "
           "accuracy/lowest health at 60, 30, 15 ms\n";
    Checker checker(out);
    const auto tryAll = [&](const Piece& song) {
        std::vector<Trial> trials;
        for (const Difficulty difficulty : DifficultiesOf(song)) {
            trials.push_back(Try(song, difficulty));
            Print(trials.back(), out);
            checker.CheckAlone(trials.back());
            if (difficulty == Easy) continue;
            checker.CheckHarder(trials[trials.size() - 2], trials.back(), "is no harder than the easier one");
        }
        return trials;
    };

    std::vector<const Piece*> story;
    for (const Piece& song : songs) {
        if (song.place >= 0) story.push_back(&song);
        else tryAll(song);
    }
    std::ranges::stable_sort(story, {}, &Piece::place);
    std::vector<std::vector<Trial>> trials;
    for (const Piece* song : story) trials.push_back(tryAll(*song));
    // Songs get harder within a week, and from week to week. On easy this is only required of the last song of each
    // week, because beginners need time. Place 0 is the tutorial.
    for (size_t i = 1; i < trials.size(); ++i) {
        for (const Difficulty difficulty : {Easy, Normal, Hard}) {
            const bool counts = difficulty != Easy || i % songsOfWeek == 0;
            if (counts && i % songsOfWeek != 1) {
                checker.CheckHarder(trials[i - 1][difficulty], trials[i][difficulty],
                                    "is no harder than the song before");
            }
            if (counts && i > songsOfWeek) {
                checker.CheckHarder(trials[i - songsOfWeek][difficulty], trials[i][difficulty],
                                    "is no harder than its place a week before");
            }
        }
        // A player who passes the last song of a week on normal in at least half of the tries must pass each song of
        // the next week in at least a third of them.
        const size_t weekBefore = (i - 1) / songsOfWeek * songsOfWeek; // place of the last song of the week before
        for (const double scatter : {0.065, 0.06, 0.055, 0.05}) {
            if (weekBefore == 0 || SimulatePlays(trials[weekBefore][Normal].spawned, scatter).passed < 0.5) continue;
            checker.Expect(SimulatePlays(trials[i][Normal].spawned, scatter).passed >= 1 / 3.0, trials[i][Normal],
                           "who passed the week before can't pass it");
        }
        const Trial& played = trials[i][Normal];
        checker.Expect(played.measures.notes >= minNotes[std::min(i, std::size(minNotes) - 1)], played,
                       "there is too little to sing");
    }
    for (size_t i = 0; i < std::min<size_t>(trials.size(), 2); ++i) {
        checker.Expect(trials[i][Easy].beginner.lowest >= 12, trials[i][Easy], "a beginner is in danger");
    }
    if (trials.size() > songsOfWeek) {
        const Trial& last = trials.back()[Hard];
        checker.Expect(last.beginner.lowest == 0, last, "a beginner gets through the hardest chart");
        checker.Expect(last.expert.lowest > 0, last, "an expert can't get through it");
        checker.Expect(last.expert.accuracy < 99.5, last, "an expert doesn't sweat");
    }
    return checker.isFine;
}

bool CheckSound(const Piece& song, const Recording& recording, std::ostream& out) {
    Track both = recording.music;
    both.Add(recording.opponent);
    both.Add(recording.player);
    out << std::left << std::setw(18) << song.title << std::right << std::fixed << std::setprecision(1);
    bool isFine = true;
    double verse = 0;
    std::string wrong;
    for (const Passage& passage : song.passages) {
        const double loudness = Loudness(both.Cut(song.Seconds(passage.start), song.Seconds(passage.end)));
        out << "  " << passage.name << "@" << int(passage.start) << " " << loudness;
        if (passage.name.starts_with("verse")) verse = loudness;
        if (!passage.name.starts_with("chorus") || loudness >= verse + lift) continue;
        wrong += "  ! " + song.title + ": the " + passage.name + " isn't 3 dB louder than the verse before it\n";
        isFine = false;
    }
    out << "\n" << wrong;
    return isFine;
}

} // namespace music
