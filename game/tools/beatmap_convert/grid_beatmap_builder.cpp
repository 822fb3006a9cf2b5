#include "game/tools/beatmap_convert/grid_beatmap_builder.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/tools/beatmap_convert/decimal.h"
#include <climits>
#include <cmath>
#include <stdexcept>

namespace turnsong::GridBeatmapBuilder {

namespace {

constexpr float MIN_BEAT_LENGTH = 1, MAX_BEAT_LENGTH = 60'000; // milliseconds
// If an object begins less than this many milliseconds after the end of the last one, LeaveCrowdedButton may move it.
constexpr std::int64_t HIT_GAP = 150, SPINNER_GAP = 2;
constexpr Vec2 SPINNER_POSITION{320, 240};
constexpr char FIRST_BUTTON = 'a', LAST_BUTTON = 'i';

using HitObjects = std::vector<std::unique_ptr<IHitObject>>;

[[noreturn]] void FailAt(int line, std::string_view what) {
    throw std::runtime_error(Format("line {}: {}", line, what));
}

int RandomButtonExcept(int button) {
    static Random random{std::random_device()()};
    int next = button;
    while (next == button) next = random.Range(FIRST_BUTTON, LAST_BUTTON + 1);
    return next;
}

// Returns the button at a position. The nine buttons cover 640 by 480 units; most osu! beatmaps use only 512 by 384.
int ButtonAt(Vec2 position) {
    const int column = position.x < 213 ? 0 : position.x < 426 ? 1 : 2;
    const int row = position.y < 160 ? 2 : position.y < 320 ? 1 : 0;
    return FIRST_BUTTON + 3 * row + column;
}

// If three objects follow each other closely on one button, they can't be told apart. So the third one gets another
// button.
void LeaveCrowdedButton(IHitObject& object, const HitObjects& before, std::int64_t gap, int& lastRandomButton) {
    if (before.size() < 2) return;
    const IHitObject& last = *before.back();
    if (last.EndTime() <= object.StartTime && object.StartTime - last.EndTime() >= gap) return;
    const int taken = before[before.size() - 2]->Button;
    while (object.Button == last.Button && object.Button == taken)
        object.Button = lastRandomButton = RandomButtonExcept(lastRandomButton);
}

// Returns the duration of a slider in milliseconds.
std::int64_t LengthOf(const OsuSlider& slider, const OsuFileBeatmap& beatmap) {
    const BeatmapTimingPoint& tempo = beatmap.TimingPoints.TempoAt(slider.Time);
    if (tempo.BeatLength == 0) throw std::runtime_error("a slider at a tempo of 0");
    const float speed = beatmap.SliderMultiplier == 0 ? 1 : beatmap.SliderMultiplier;
    const float inherited = slider.TimingPoint.BeatLength;
    // Rounded to a float, so that a beat length of -33.3333333333333 gives exactly 3.
    const float factor = inherited < 0 ? 100 / -inherited : 1;

    const UnsignedDecimal pixelsPerBeat =
        UnsignedDecimal(speed) * UnsignedDecimal(std::int64_t(100)) * UnsignedDecimal(factor);
    const UnsignedDecimal beats =
        UnsignedDecimal(slider.PixelLength) * UnsignedDecimal(std::int64_t(slider.Repeat)) / pixelsPerBeat;
    return (beats * UnsignedDecimal(tempo.BeatLength)).Truncated();
}

std::unique_ptr<IHitObject> MakeHold(const OsuHitObject& object, std::int64_t duration, std::int64_t end) {
    if (std::abs(duration) > INT_MAX || std::abs(end) > INT_MAX) throw std::runtime_error("a hold that is too long");
    auto hold = std::make_unique<BeatmapHoldObject>();
    hold->Duration = duration;
    hold->storedEndTime = end;
    if (const auto* slider = dynamic_cast<const OsuSlider*>(&object)) hold->RepeatCount = slider->Repeat;
    return hold;
}

std::unique_ptr<IHitObject> MakeHitObject(const OsuHitObject& object, const OsuFileBeatmap& beatmap) {
    if (const auto* slider = dynamic_cast<const OsuSlider*>(&object)) {
        const std::int64_t start = slider->Time, end = slider->EndTime;
        if (slider->CurveType == CurveType::LONGNOTE) return MakeHold(object, std::abs(end - start), end);
        const std::int64_t length = LengthOf(*slider, beatmap);
        return MakeHold(object, length, start + length);
    }
    if (const auto* spinner = dynamic_cast<const OsuSpinner*>(&object))
        return MakeHold(object, std::int64_t(spinner->EndTime) - spinner->Time, spinner->EndTime);
    return std::make_unique<BeatmapTapObject>();
}

// The chart has a single tempo: that of the first timing point, or of a later one if objects come before the first.
float BeatLengthOf(const OsuFileBeatmap& beatmap) {
    const auto& points = beatmap.TimingPoints.List();
    std::size_t at = 0;
    for (const auto& object : beatmap.HitObjects)
        if (at < points.size() && object->Time < points[at].Time) ++at;

    const BeatmapTimingPoint* point = at < points.size() ? &points[at] : &beatmap.TimingPoints.First();
    if (point->BeatLength < 0) point = &beatmap.TimingPoints.TempoAt(point->Time);
    if (point->BeatLength < MIN_BEAT_LENGTH || point->BeatLength > MAX_BEAT_LENGTH)
        FailAt(point->Line, Format("a beat of {} ms gives no tempo", point->BeatLength));
    return point->BeatLength;
}

HitObjects LayOnGrid(const OsuFileBeatmap& beatmap) {
    HitObjects result;
    int lastRandomButton = 0;
    for (const auto& object : beatmap.HitObjects) {
        std::unique_ptr<IHitObject> next;
        try {
            next = MakeHitObject(*object, beatmap);
        } catch (const std::exception& error) {
            FailAt(object->Line, error.what());
        }
        const bool isSpinner = dynamic_cast<const OsuSpinner*>(object.get()) != nullptr;
        next->StartTime = object->Time;
        next->Position = isSpinner ? SPINNER_POSITION : object->Position;
        next->HitSound = object->HitSound;
        next->NewCombo = object->NewCombo;
        next->BeatLength = beatmap.TimingPoints.TempoAt(object->Time).BeatLength;
        if (beatmap.Source == "nonagrid") next->Button = ButtonAt(object->Position);
        else next->Button = lastRandomButton = RandomButtonExcept(lastRandomButton);
        LeaveCrowdedButton(*next, result, isSpinner ? SPINNER_GAP : HIT_GAP, lastRandomButton);
        result.push_back(std::move(next));
    }
    return result;
}

OsuGameMode ModeOf(int number) {
    return number == 1   ? OsuGameMode::Taiko
           : number == 2 ? OsuGameMode::CTB
           : number == 3 ? OsuGameMode::Mania
                         : OsuGameMode::Standard;
}

}

GridBeatmap Build(const std::filesystem::path& file, bool withHitObjects) {
    try {
        GridBeatmap beatmap = Build(OsuFileBeatmap(file, withHitObjects));
        beatmap.FilePath = file.string();
        return beatmap;
    } catch (const std::exception& error) {
        throw std::runtime_error(Format("{}: {}", file.string(), error.what()));
    }
}

GridBeatmap Build(OsuFileBeatmap source) {
    if (source.LoadHitObjects && source.HitObjects.empty()) { // an empty beatmap gets one note
        source.HitObjects.push_back(std::make_unique<OsuHitCircle>());
        source.HitObjects.back()->NewCombo = true;
    }
    GridBeatmap beatmap;
    beatmap.Title = source.Title;
    beatmap.Artist = source.Artist;
    beatmap.Creator = source.Creator;
    beatmap.Version = source.Version;
    beatmap.Tags = source.Tags;
    beatmap.SongPath = "/" + source.AudioFileName;
    beatmap.HPDrainRate = source.HpDrainRate;
    beatmap.OverallDifficulty = source.OverallDifficulty;
    beatmap.ApproachRate = source.ApproachRate;
    beatmap.Background = "/" + source.Background;
    beatmap.Video = "/" + source.Video;
    beatmap.VideoStartUp = source.VideoStartUp;
    beatmap.TimingPoints = source.TimingPoints;
    beatmap.SliderMultiplier = source.SliderMultiplier;
    beatmap.cs = source.CircleSize;
    beatmap.Osu_Gamemode = ModeOf(source.Mode);
    beatmap.MaxX = source.MaxX;
    beatmap.BPM = BeatLengthOf(source);
    beatmap.HitObjects = LayOnGrid(source);
    return beatmap;
}

}
