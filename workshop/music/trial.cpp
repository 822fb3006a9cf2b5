#include "workshop/music/trial.h"

#include "game/core/game_config.h"
#include "game/gameplay/rules/health.h"
#include "game/gameplay/rules/judging.h"
#include "game/gameplay/rules/note_place.h"
#include "game/gameplay/rules/spawn_filter.h"
#include "workshop/music/signal.h"

#include <algorithm>
#include <cmath>

namespace music {

using turnsong::GameConfig;
using turnsong::NotePlace;
using turnsong::SpawnFilter;

namespace {

constexpr float easyGap = 0.2f; // shortest time that a stage allows between two notes on easy (s)

// A simulated player whose touches scatter by 60 ms needs 0.45 s from one touch to the next. If notes come faster, the
// player falls behind, and skips notes that can't be hit well any more.
constexpr double recovery = 7.5; // time from one touch to the next, as a multiple of the scatter
constexpr int plays = 20;

constexpr double breath = 0.9; // s without a note that count as a rest

double Bell(Noise& noise) {
    double sum = 0;
    for (int i = 0; i < 12; ++i) sum += noise.Next();
    return sum / 2;
}

} // namespace

Spawned Spawn(const Chart& chart) {
    Spawned spawned;
    std::vector<const ChartNote*> own;
    for (const ChartNote& note : chart.notes) {
        if (note.isPlayer) own.push_back(&note);
    }
    for (size_t i = 0; i + 2 < own.size() && chart.difficulty < Hard; ++i) {
        const double window = 60.0 / chart.song->BarAt(own[i]->beat).tempo * GameConfig::NUM_BEAT_COMBINE_NOTE;
        if (own[i + 2]->time - own[i]->time <= window) spawned.leftToChance += 3;
    }

    SpawnFilter filter;
    const turnsong::SpawnLimits limits{.anyLane = chart.difficulty == Easy ? easyGap : 0};
    for (const ChartNote& note : chart.notes) {
        const bool isHeld = note.length * GameConfig::DEFAULT_BOX_SPEED * chart.speed >= NotePlace::longHeight;
        const turnsong::DueNote due{float(note.time), float(note.length), note.lane, note.isPlayer, true, isHeld};
        const auto choice = filter.Decide(due, limits).choice;
        spawned.dropped += choice == SpawnFilter::Verdict::Dropped;
        spawned.hiddenCalls += choice == SpawnFilter::Verdict::Hidden;
        if (!note.isPlayer && chart.difficulty == Hell) spawned.blows.push_back(note.time);
        if (!note.isPlayer || choice != SpawnFilter::Verdict::Shown) continue;
        spawned.notes.push_back(note);
        if (!isHeld) spawned.notes.back().length = 0;
    }
    return spawned;
}

Measures Measure(const Chart& chart, const Spawned& spawned) {
    Measures measures;
    const std::vector<ChartNote>& notes = spawned.notes;
    double laneEnds[4] = {-99, -99, -99, -99}, runStart = 0, lastEnd = -99, singing = 0;
    for (size_t i = 0; i < notes.size(); ++i) {
        const ChartNote& note = notes[i];
        const double end = note.time + note.length;
        ++measures.notes;
        measures.holds += note.length > 0;
        if (i > 0 && note.time == notes[i - 1].time) {
            ++measures.chords;
        } else if (i > 0) {
            measures.shortestGap = std::min(measures.shortestGap, note.time - notes[i - 1].time);
        }
        measures.shortestLaneGap = std::min(measures.shortestLaneGap, note.time - laneEnds[note.lane]);
        if (note.time > lastEnd + breath) runStart = note.time;
        singing += i == 0 ? breath : std::min(breath, note.time - notes[i - 1].time);
        if (i > 0) measures.longestWait = std::max(measures.longestWait, note.time - lastEnd);
        laneEnds[note.lane] = end;
        lastEnd = std::max(lastEnd, end);
        measures.longestRun = std::max(measures.longestRun, lastEnd - runStart);

        const auto within = std::ranges::count_if(
            notes, [&note](const ChartNote& other) { return other.time >= note.time && other.time < note.time + 4; });
        measures.busiest = std::max(measures.busiest, double(within) / 4);
    }
    if (!notes.empty()) measures.firstNote = notes[0].time;
    measures.perSecond = measures.notes / std::max(singing, 1.0);
    const Piece& song = *chart.song;
    for (const ChartNote& note : chart.notes) lastEnd = std::max(lastEnd, note.time + note.length);
    measures.ending = song.Length() - lastEnd;
    return measures;
}

Outcome SimulatePlays(const Spawned& spawned, double scatter) {
    const double speed = GameConfig::DEFAULT_BOX_SPEED,
                 givenUp = turnsong::JUDGEMENTS[int(turnsong::BonusState::COOL)].window / speed;
    Outcome mean;
    for (int play = 0; play < plays; ++play) {
        Noise noise(uint32_t(play + 1));
        turnsong::RunCounts counts;
        turnsong::Health health;
        health.Begin(float(GameConfig::MAX_HEALTH));
        double lowest = health.currentHealth, ready = -9, lastNote = -9;
        auto blow = spawned.blows.begin();
        for (const ChartNote& note : spawned.notes) {
            for (; blow != spawned.blows.end() && *blow < note.time; ++blow)
                health.Lose(float(GameConfig::HELL_MODE_ENEMY_DAMAGE), GameConfig::HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH);
            const bool isChord = note.time == lastNote; // needs no recovery, because other fingers play it
            const double free = isChord ? ready : ready + recovery * scatter;
            const double touch = std::max(note.time + scatter * Bell(noise), free);
            const NotePlace place{float((note.time - touch) * speed), GameConfig::DEFAULT_BOX_SIZE};
            if (free > note.time + givenUp || !place.IsNearLine({})) {
                counts.CountMiss();
                health.Lose(1);
            } else {
                counts.CountHit(turnsong::JudgeByDistance(place.ahead, 1));
                health.Gain(1);
                ready = touch;
                lastNote = note.time;
            }
            lowest = std::min<double>(lowest, health.currentHealth);
        }
        mean.accuracy += counts.GetAccuracy() / plays;
        mean.lowest += lowest / plays;
        mean.passed += (lowest > 0 ? 1.0 : 0.0) / plays;
    }
    return mean;
}

} // namespace music
