#pragma once
#include "engine/base/math.h"
#include "game/tools/beatmap_convert/beatmap_timing_points.h"
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace turnsong {
using namespace engine;

// A tap or a hold.
struct IHitObject {
    std::int64_t StartTime = 0; // milliseconds
    Vec2 Position;              // where the osu! object was
    int Button = 0;             // 'a' for 1 to 'i' for 9, laid out as on a numeric keypad
    int HitSound = 0;
    bool NewCombo = false;
    float BeatLength = 0; // milliseconds per beat at its start

    bool IsActive = false; // waits to be hit
    bool IsHit = false;
    std::int64_t HitTime = 0;

    virtual ~IHitObject() = default;
    virtual std::int64_t EndTime() const { return StartTime; }
    void MarkHit(std::int64_t time);
    void ResetState();
};

struct BeatmapTapObject : IHitObject {};

struct BeatmapHoldObject : IHitObject {
    std::int64_t Duration = 0;
    std::int64_t storedEndTime = 0; // 0 if it ends when it starts
    int RepeatCount = 0;

    std::int64_t EndTime() const override { return storedEndTime == 0 ? StartTime : storedEndTime; }
};

enum class OsuGameMode { Standard, Mania, CTB, Taiko };

// A beatmap whose taps and holds are on a grid of nine buttons.
struct GridBeatmap {
    std::string Title;
    std::string Artist;
    std::string Creator;
    std::string Version; // the difficulty's name
    std::vector<std::string> Tags;
    float BPM = 0; // despite its name, milliseconds per beat
    std::vector<std::unique_ptr<IHitObject>> HitObjects;
    std::string SongPath;
    float HPDrainRate = 0;
    float OverallDifficulty = 0;
    float ApproachRate = 0;
    std::string Background;
    std::string Video;
    int VideoStartUp = 0; // milliseconds
    int SleepTime = 0;    // milliseconds before the song begins
    BeatmapTimingPoints TimingPoints;
    float SliderMultiplier = 0;
    float cs = 0; // circle size in the file
    OsuGameMode Osu_Gamemode = OsuGameMode::Standard;
    std::string FilePath;
    float MaxX = 0; // the largest x of its osu! objects

    float CircleSize() const;

    // Returns the point that applies at a time: any point if `includeInherited`, otherwise one that sets a tempo. For
    // time 0 and `includeInherited`, returns a point with the hit sounds of the first one and the usual slider speed.
    BeatmapTimingPoint TimingPointAt(std::int64_t time, bool includeInherited) const;
    const BeatmapTimingPoint* LatestTimingPoint(std::int64_t time) const; // null without timing points
    const BeatmapTimingPoint* FirstInheritedFrom(std::int64_t time) const;
    const BeatmapTimingPoint* NextTimingPoint(std::int64_t time) const;

    std::string Describe() const; // in one line, for the log

    // Both read a beatmap that was made for the grid and stored as JSON. They throw if they can't.
    static GridBeatmap LoadJson(const std::filesystem::path& file);
    static GridBeatmap ReadJson(std::string_view text);
};

}
