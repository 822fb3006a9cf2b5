#include "game/tools/beatmap_convert/osu_file_parser.h"
#include "engine/base/text.h"
#include <climits>
#include <limits>
#include <stdexcept>

namespace turnsong {

namespace {

constexpr std::size_t MAX_HIT_OBJECTS = 100'000;

constexpr auto npos = std::string_view::npos;

std::string Unquoted(std::string_view text) { return Replace(std::string(text), "\"", ""); }

// Reads a coordinate or length. A number like "1E+5" is too large for either, and is read as 1.
float ParseFieldFloat(std::string_view text) { return text.find("1E+") != npos ? 1 : OsuFileParser::ParseFloat(text); }

bool ParseBool(std::string_view text) {
    const std::string value = ToLower(std::string(Trim(text)));
    return value == "1" || value == "true";
}

CurveType ParseCurveType(std::string_view text) {
    const std::string letter = ToLower(std::string(Trim(text)));
    return letter == "b"   ? CurveType::BREZIER
           : letter == "c" ? CurveType::CATMULL
           : letter == "l" ? CurveType::LINEAR
           : letter == "p" ? CurveType::PASSTHROUGH
                           : CurveType::NONE;
}

}

int OsuFileParser::ParseInt(std::string_view text) {
    text = Trim(text);
    const std::size_t point = std::min(text.find('.'), text.size());
    if (text.substr(std::min(point + 1, text.size())).find_first_not_of("0123456789") != npos) return 0;
    const std::int64_t value = ReadInteger(text.substr(0, point)).value_or(0);
    return value < INT_MIN || value > INT_MAX ? 0 : int(value);
}

float OsuFileParser::ParseFloat(std::string_view text) {
    const double value = ReadNumber(text).value_or(0);
    return std::abs(value) > std::numeric_limits<float>::max() ? 0 : float(value);
}

void OsuFileParser::Parse(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    try {
        while (!text.empty()) {
            const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
            const std::string_view line = text.substr(0, end);
            text.remove_prefix(end);
            text.remove_prefix(text.starts_with("\r\n") ? 2 : text.empty() ? 0 : 1);

            ++currentLine;
            if (!beatmap.LoadHitObjects && currentSection == "[hitobjects]") return;
            if (!Trim(line).empty()) ParseLine(line);
        }
    } catch (const std::exception& error) {
        throw std::runtime_error(Format("line {}: {}", currentLine, error.what()));
    }
}

void OsuFileParser::ParseLine(std::string_view line) {
    if (line.starts_with("[")) {
        currentSection = ToLower(std::string(line));
        return;
    }
    if (line.starts_with("osu file")) currentSection = "osu";

    if (currentSection == "osu" || currentSection == "[general]" || currentSection == "[metadata]" ||
        currentSection == "[difficulty]")
        ParseKeyValue(line);
    else if (currentSection == "[events]") ParseEvent(line);
    else if (currentSection == "[timingpoints]") ParseTimingPoint(Split(line, ","));
    else if (currentSection == "[hitobjects]") ParseHitObject(Split(line, ","));
}

void OsuFileParser::ParseKeyValue(std::string_view line) {
    if (ToLower(std::string(line)).starts_with("osu file")) {
        ParseVersion(line);
        return;
    }
    const Fields parts = Split(line, ":");
    if (parts.size() < 2) throw std::runtime_error("a key and a value should have a colon between them");
    const std::string key = ToLower(std::string(Trim(parts[0])));
    const std::string value(Trim(parts[1]));

    if (key == "audiofilename") beatmap.AudioFileName = value;
    else if (key == "audioleadin") beatmap.AudioLeadIn = ParseInt(value);
    else if (key == "mode") beatmap.Mode = ParseInt(value);
    else if (key == "title") beatmap.Title = value;
    else if (key == "artist") beatmap.Artist = value;
    else if (key == "creator") beatmap.Creator = value;
    else if (key == "version") beatmap.Version = value;
    else if (key == "source") beatmap.Source = value;
    else if (key == "hpdrainrate") beatmap.HpDrainRate = ParseFloat(value);
    else if (key == "circlesize") beatmap.CircleSize = ParseFloat(value);
    else if (key == "overalldifficulty") beatmap.OverallDifficulty = ParseFloat(value);
    else if (key == "approachrate") beatmap.ApproachRate = ParseFloat(value);
    else if (key == "slidermultiplier") beatmap.SliderMultiplier = ParseFloat(value);
    else if (key == "slidertickrate") beatmap.SliderTickRate = ParseFloat(value);
    else if (key == "tags") {
        const std::string tags = ToLower(value);
        const Fields words = Split(tags, " ");
        beatmap.Tags.assign(words.begin(), words.end());
    }
}

void OsuFileParser::ParseVersion(std::string_view line) {
    constexpr std::string_view before = "osu file format v";
    const std::string text = ToLower(std::string(line));
    const std::size_t at = text.find(before);
    const std::size_t begin = at == npos ? text.size() : at + before.size();
    const std::size_t end = std::min(text.find_first_not_of("0123456789", begin), text.size());
    const auto version = ReadInteger(std::string_view(text).substr(begin, end - begin));
    if (!version || *version > INT_MAX) throw std::runtime_error("the file doesn't tell the version of its format");
    beatmap.FormatVersion = int(*version);
}

void OsuFileParser::ParseEvent(std::string_view line) {
    const Fields fields = Split(Trim(line), ",");
    if (fields.size() < 3) return;
    if (fields[0] == "0") {
        const std::string name = Unquoted(fields[2]), lower = ToLower(name);
        if (lower.ends_with(".jpg") || lower.ends_with(".png")) beatmap.Background = name;
    } else if (fields[0] == "Video") {
        beatmap.Video = Unquoted(fields[2]);
        beatmap.VideoStartUp = ParseInt(fields[1]);
    } else if (fields[0] == "2") beatmap.Breaks.push_back({ParseInt(fields[1]), ParseInt(fields[2])});
}

void OsuFileParser::ParseTimingPoint(const Fields& fields) {
    const std::size_t size = fields.size();
    if (size == 1 || (size > 2 && size < 6)) throw std::runtime_error("a timing point has 2 fields, or 6 and more");
    BeatmapTimingPoint point{.Time = ParseInt(fields[0]), .BeatLength = ParseFieldFloat(fields[1]), .Line = currentLine};
    if (size >= 6) {
        point.Meter = ParseInt(fields[2]);
        point.SampleSet = ParseInt(fields[3]);
        point.SampleIndex = ParseInt(fields[4]);
        point.Volume = ParseInt(fields[5]);
        point.Uninherited = size == 6 ? point.BeatLength > 0 : ParseBool(fields[6]);
        point.Kiai = size >= 8 && ParseBool(fields[7]);
    }
    beatmap.TimingPoints.Add(point);
}

void OsuFileParser::ParseHitObject(const Fields& fields) {
    if (fields.size() < 5) return;
    const int type = ParseInt(fields[3]);
    if (!(type & (1 | 2 | 8 | 128))) return;
    if (beatmap.TimingPoints.List().empty()) throw std::runtime_error("a hit object comes before any timing point");
    if (beatmap.HitObjects.size() == MAX_HIT_OBJECTS) throw std::runtime_error("the beatmap has too many hit objects");

    std::unique_ptr<OsuHitObject> object;
    if (type & 1) object = std::make_unique<OsuHitCircle>();
    else if (type & 2) object = ParseSlider(fields, false);
    else if (type & 8) {
        auto spinner = std::make_unique<OsuSpinner>();
        if (fields.size() >= 6) spinner->EndTime = ParseInt(fields[5]);
        object = std::move(spinner);
    } else object = ParseSlider(fields, true);
    object->Position = {ParseFieldFloat(fields[0]), ParseFieldFloat(fields[1])};
    object->Time = ParseInt(fields[2]);
    object->HitSound = ParseInt(fields[4]);
    object->NewCombo = type & 4;
    object->Line = currentLine;
    beatmap.MaxX = std::max(beatmap.MaxX, object->Position.x);
    beatmap.MaxY = std::max(beatmap.MaxY, object->Position.y);
    beatmap.MinX = std::min(beatmap.MinX, object->Position.x);
    beatmap.MinY = std::min(beatmap.MinY, object->Position.y);
    beatmap.HitObjects.push_back(std::move(object));
}

std::unique_ptr<OsuHitObject> OsuFileParser::ParseSlider(const Fields& fields, bool isLongNote) const {
    constexpr std::size_t lengthDigits = 6;
    auto slider = std::make_unique<OsuSlider>();
    slider->TimingPoint = beatmap.TimingPoints.VelocityAt(ParseInt(fields[2]));
    if (fields.size() < 6) return slider;

    const Fields curve = Split(fields[5], "|");
    slider->CurveType = isLongNote ? CurveType::LONGNOTE : ParseCurveType(curve[0]);
    if (isLongNote) slider->EndTime = ParseInt(Split(fields[5], ":")[0]);
    for (std::size_t i = 1; i < curve.size(); ++i) {
        const Fields point = Split(curve[i], ":");
        if (point.size() == 2) slider->CurvePoints.push_back({ParseFieldFloat(point[0]), ParseFieldFloat(point[1])});
    }
    if (fields.size() >= 7) slider->Repeat = ParseInt(fields[6]);
    if (fields.size() >= 8) slider->PixelLength = ParseFieldFloat(fields[7].substr(0, lengthDigits));
    return slider;
}

}
