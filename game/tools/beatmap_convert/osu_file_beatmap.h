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
    int Line = 0; // of the file

    virtual ~OsuHitObject() = default;
};

struct OsuHitCircle : OsuHitObject {};

enum class CurveType { NONE, BREZIER, CATMULL, LINEAR, PASSTHROUGH, LONGNOTE };

// How long a slider lasts follows from its length and speed; only a long note tells its end.
struct OsuSlider : OsuHitObject {
    turnsong::CurveType CurveType = CurveType::NONE;
    std::vector<Vec2> CurvePoints;
    int Repeat = 0;
    float PixelLength = 0;
    BeatmapTimingPoint TimingPoint; // tells its speed
    int EndTime = 0;                // of a long note
};

struct OsuSpinner : OsuHitObject {
    int EndTime = 0;
};

struct OsuBreakPeriod {
    std::int64_t Start = 0, End = 0; // milliseconds

    std::int64_t Duration() const { return End - Start; }
};

// What an osu! beatmap file tells, as far as a chart can use it.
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
    bool LoadHitObjects = true; // else the file is read up to them
    std::vector<std::unique_ptr<OsuHitObject>> HitObjects;
    float MaxX = 0, MaxY = 0, MinX = 0, MinY = 0; // of all hit objects and 0

    OsuFileBeatmap() = default;
    // Reads a file. What can't be read throws, and tells the line.
    explicit OsuFileBeatmap(const std::filesystem::path& file, bool loadHitObjects = true);

    std::string Describe() const; // a line for each value, for the log
};

}
