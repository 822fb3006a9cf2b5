#include "game/tools/beatmap_convert/grid_beatmap.h"
#include "engine/base/json_tree.h"
#include "engine/base/text.h"
#include "game/tools/beatmap_convert/beatmap_file.h"
#include <climits>
#include <ranges>
#include <stdexcept>

namespace turnsong {

namespace {

constexpr float CIRCLE_SIZE_BASE = 3; // the smallest circle size

// Files contain numbers either as numbers or as strings.
float ReadFloat(const Json& object, const char* key) {
    const Json& value = object.at(key);
    const auto number = value.is_string() ? ReadNumber(value.get_ref<const std::string&>()) : value.get<double>();
    if (!number) throw std::runtime_error(Format("\"{}\" is no number", key));
    return float(*number);
}

int ReadInt(const Json& object, const char* key) {
    const Json& value = object.at(key);
    const auto number = ReadInteger(value.is_string() ? value.get_ref<const std::string&>() : value.dump());
    if (!number || *number < INT_MIN || *number > INT_MAX)
        throw std::runtime_error(Format("\"{}\" is no whole number", key));
    return int(*number);
}

std::unique_ptr<IHitObject> ReadHitObject(const Json& object) {
    std::unique_ptr<IHitObject> result;
    if (object.at("type") == "Hit") result = std::make_unique<BeatmapTapObject>();
    else {
        auto hold = std::make_unique<BeatmapHoldObject>();
        hold->storedEndTime = ReadInt(object, "end");
        hold->Duration = ReadInt(object, "length");
        result = std::move(hold);
    }
    result->StartTime = ReadInt(object, "start");
    result->Button = ReadInt(object, "location");
    return result;
}

}

void IHitObject::MarkHit(std::int64_t time) {
    IsHit = true;
    IsActive = false;
    HitTime = time;
}

void IHitObject::ResetState() {
    IsHit = false;
    IsActive = true;
    HitTime = 0;
}

float GridBeatmap::CircleSize() const { return std::max(cs, CIRCLE_SIZE_BASE); }

BeatmapTimingPoint GridBeatmap::TimingPointAt(std::int64_t time, bool includeInherited) const {
    if (includeInherited && time != 0) return TimingPoints.At(time);
    BeatmapTimingPoint first = TimingPoints.First();
    if (includeInherited) {
        first.Time = 0;
        first.BeatLength = -100;
        first.Uninherited = true;
        first.Kiai = false;
    } else if (time != 0) {
        for (const BeatmapTimingPoint& point : TimingPoints.List() | std::views::reverse)
            if (point.Time <= time && point.BeatLength >= 0) return point;
    }
    return first;
}

const BeatmapTimingPoint* GridBeatmap::LatestTimingPoint(std::int64_t time) const {
    return TimingPoints.List().empty() ? nullptr : &TimingPoints.At(time);
}

const BeatmapTimingPoint* GridBeatmap::FirstInheritedFrom(std::int64_t time) const {
    for (const BeatmapTimingPoint& point : TimingPoints.List())
        if (point.BeatLength < 0 && point.Time >= time) return &point;
    return nullptr;
}

const BeatmapTimingPoint* GridBeatmap::NextTimingPoint(std::int64_t time) const {
    const auto& points = TimingPoints.List();
    for (std::size_t next = points.size(); next-- > 1;)
        if (points[next - 1].Time <= time) return &points[next];
    return points.empty() ? nullptr : &points.front();
}

std::string GridBeatmap::Describe() const {
    constexpr const char* modes[] = {"Standard", "Mania", "CTB", "Taiko"};
    return Format("Title: {} Artist: {} Creator: {} Version: {} Tags: {} BPM: {} HitObjects: {} SongPath: {} ", Title,
                  Artist, Creator, Version, Tags.size(), BPM, HitObjects.size(), SongPath) +
           Format("HPDrainRate: {} OverallDifficulty: {} ApproachRate: {} Background: {} Video: {} "
                  "VideoStartUp: {} ",
                  HPDrainRate, OverallDifficulty, ApproachRate, Background, Video, VideoStartUp) +
           Format("SleepTime: {} TimingPoints: {} SliderMultiplier: {} cs: {} Osu_Gamemode: {} CircleSize: "
                  "{} FilePath: {}",
                  SleepTime, TimingPoints.List().size(), SliderMultiplier, cs, modes[int(Osu_Gamemode)], CircleSize(),
                  FilePath);
}

GridBeatmap GridBeatmap::LoadJson(const std::filesystem::path& file) {
    GridBeatmap beatmap = ReadJson(ReadBeatmapFile(file));
    beatmap.FilePath = file.string();
    return beatmap;
}

GridBeatmap GridBeatmap::ReadJson(std::string_view text) {
    const Json root = Json::parse(text);
    GridBeatmap beatmap;
    beatmap.ApproachRate = ReadFloat(root, "approachRate");
    beatmap.Artist = root.value("artist", "");
    beatmap.Creator = root.value("creator", "");
    beatmap.SongPath = root.value("songPath", "");
    beatmap.Version = root.value("version", "");
    beatmap.Title = root.value("title", "");
    beatmap.Background = root.value("background", "");
    beatmap.HPDrainRate = ReadFloat(root, "HPDrain");
    beatmap.SleepTime = ReadInt(root, "sleep");
    beatmap.OverallDifficulty = ReadFloat(root, "overallDifficulty");
    beatmap.Video = root.value("video", "");
    beatmap.VideoStartUp = ReadInt(root, "videoStartUp");
    // "objects" is a string that contains JSON.
    const Json objects = Json::parse(root.at("objects").get_ref<const std::string&>());
    if (!objects.is_array()) throw std::runtime_error("\"objects\" holds no list");
    for (const Json& object : objects) beatmap.HitObjects.push_back(ReadHitObject(object));
    return beatmap;
}

}
