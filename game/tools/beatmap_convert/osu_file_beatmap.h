#pragma once
#include "engine/base/math.h"
#include "game/tools/beatmap_convert/beatmap_timing_points.h"
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace turnsong {
using namespace engine;

struct OsuHitObject {
    Vec2 Position; // in a field of 512 by 384
    int Time = 0;  // milliseconds
    int HitSound = 0;
    bool NewCombo = false;
    int Line = 0; // line number in the file

    virtual ~OsuHitObject() = default;
};

struct OsuHitCircle : OsuHitObject {};

enum class CurveType { NONE, BREZIER, CATMULL, LINEAR, PASSTHROUGH, LONGNOTE };

// The duration of a slider follows from its length and speed. Only a long note has an end time.
struct OsuSlider : OsuHitObject {
    turnsong::CurveType CurveType = CurveType::NONE;
    std::vector<Vec2> CurvePoints;
    int Repeat = 0;
    float PixelLength = 0;
    BeatmapTimingPoint TimingPoint; // sets the slider's speed
    int EndTime = 0;                // in milliseconds; only for a long note
};

struct OsuSpinner : OsuHitObject {
    int EndTime = 0;
};

struct OsuBreakPeriod {
    std::int64_t Start = 0, End = 0; // milliseconds

    std::int64_t Duration() const { return End - Start; }
};

// The values of an osu! beatmap file that a chart can use.
struct OsuFileBeatmap {
    int FormatVersion = 14;
    std::string AudioFileName;
    int AudioLeadIn = 0;
    int Mode = 0; // 0 standard, 1 taiko, 2 catch, 3 mania
    std::string Title;
    std::string Artist;
    std::string Creator;
    std::string Version; // the difficulty's name
    std::string Source;
    std::vector<std::string> Tags;
    float HpDrainRate = 0;
    float CircleSize = 0;
    float OverallDifficulty = 0;
    float ApproachRate = 0;
    float SliderMultiplier = 0;
    float SliderTickRate = 0;
    std::string Background;
    std::string Video;
    int VideoStartUp = 0;
    std::vector<OsuBreakPeriod> Breaks;
    BeatmapTimingPoints TimingPoints;
    bool LoadHitObjects = true; // if false, reading stops before the hit objects
    std::vector<std::unique_ptr<OsuHitObject>> HitObjects;
    float MaxX = 0, MaxY = 0, MinX = 0, MinY = 0; // bounds of all hit objects and the origin

    OsuFileBeatmap() = default;
    // Reads a file. Throws if that fails; the message names the line.
    explicit OsuFileBeatmap(const std::filesystem::path& file, bool loadHitObjects = true);

    std::string Describe() const; // a line for each value, for the log
};

}
