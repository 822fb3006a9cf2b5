#include "workshop/music/check.h"

#include "workshop/music/trial.h"

#include <algorithm>
#include <iomanip>
#include <ostream>

namespace music {

namespace {

// What a chart may ask for, on easy, normal and hard.
constexpr double mostPerSecond[] = {3, 5.5, 12};  // in its busiest four seconds
constexpr double leastGap[] = {0.34, 0.15, 0.08}; // s
constexpr double leastLaneGap[] = {0.34, 0.1, 0.1};
constexpr double longestRun[] = {18, 20, 25}; // s without a rest

constexpr double shortestSong = 60, longestSong = 100, shortestEnding = 1.5; // s
constexpr double firstNote = 2;                                              // s, so that it is seen to fall

constexpr double beginner = 0.060, regular = 0.030, expert = 0.015; // s by which their touches scatter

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
    trial.beginner = TryOut(trial.spawned, beginner);
    trial.regular = TryOut(trial.spawned, regular);
    trial.expert = TryOut(trial.spawned, expert);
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

    void Expect(bool holds, const Trial& trial, const char* rule) {
        if (holds) return;
        out << "  ! " << trial.chart.song->title << " on " << difficultyNames[trial.chart.difficulty] << ": " << rule
            << "\n";
        isFine = false;
    }

    void CheckAlone(const Trial& trial) {
        const Measures& m = trial.measures;
        const Difficulty difficulty = trial.chart.difficulty;
        const Piece& song = *trial.chart.song;
        const double length = song.Seconds(song.bars * song.beatsInBar);
        Expect(length >= shortestSong && length <= longestSong, trial, "the song lasts 60 to 100 seconds");
        Expect(m.ending >= shortestEnding, trial, "the music goes on for 1.5 s after the last note");
        Expect(m.notes > 0 && trial.chart.notes[0].time >= firstNote, trial, "the first note is seen to fall");
        Expect(trial.spawned.dropped == 0, trial, "every note that is written is played");
        Expect(trial.spawned.leftToChance == 0, trial, "nothing is thinned at random");
        Expect(m.busiest <= mostPerSecond[difficulty], trial, "too many notes in four seconds");
        Expect(m.shortestGap >= leastGap[difficulty], trial, "two notes follow too quickly");
        Expect(m.shortestLaneGap >= leastLaneGap[difficulty], trial, "two notes of a lane follow too quickly");
        Expect(m.longestRun <= longestRun[difficulty], trial, "the player needs a rest");
        Expect(difficulty != Easy || m.chords == 0, trial, "easy has no chords");
        for (int lane = 0; lane < 4; ++lane) {
            const auto count = std::ranges::count(trial.spawned.notes, lane, &ChartNote::lane);
            Expect(count * 10 >= m.notes, trial, "each lane has a tenth of the notes at least");
        }
    }

    void CheckHarder(const Trial& before, const Trial& trial, const char* rule) {
        Expect(trial.measures.perSecond > before.measures.perSecond, trial, rule);
        Expect(trial.beginner.accuracy < before.beginner.accuracy + 1, trial, rule);
    }

private:
    std::ostream& out;
};

} // namespace

bool CheckCharts(const std::vector<Piece>& songs, std::ostream& out) {
    std::vector<const Piece*> week;
    for (const Piece& song : songs) week.push_back(&song);
    std::ranges::stable_sort(week, {}, &Piece::place);

    out << "song              chart   notes    /s   peak    gap   lane chords holds    run   end hidden  lanes        "
           "accuracy/lowest health at 60, 30, 15 ms\n";
    Checker checker(out);
    std::vector<std::vector<Trial>> trials;
    for (const Piece* song : week) {
        trials.push_back({Try(*song, Easy), Try(*song, Normal), Try(*song, Hard)});
        for (const Trial& trial : trials.back()) Print(trial, out);
    }
    for (size_t i = 0; i < trials.size(); ++i) {
        for (int difficulty = Easy; difficulty <= Hard; ++difficulty) {
            const Trial& trial = trials[i][size_t(difficulty)];
            checker.CheckAlone(trial);
            if (difficulty > Easy) {
                checker.CheckHarder(trials[i][size_t(difficulty) - 1], trial, "is no harder than the easier one");
            }
            if (i > 0)
                checker.CheckHarder(trials[i - 1][size_t(difficulty)], trial, "is no harder than the song before");
        }
        if (i < 2) checker.Expect(trials[i][Easy].beginner.lowest >= 12, trials[i][Easy], "a beginner is in danger");
    }
    if (!trials.empty()) {
        const Trial& last = trials.back()[Hard];
        checker.Expect(last.beginner.lowest == 0, last, "a beginner gets through the hardest chart");
        checker.Expect(last.expert.lowest > 0, last, "an expert can't get through it");
        checker.Expect(last.expert.accuracy < 99.5, last, "an expert doesn't sweat");
    }
    return checker.isFine;
}

} // namespace music
