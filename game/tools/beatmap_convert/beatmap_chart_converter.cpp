#include "game/tools/beatmap_convert/beatmap_chart_converter.h"
#include "engine/base/log.h"
#include "engine/store/files.h"
#include "game/tools/beatmap_convert/chart_json_file.h"
#include "game/tools/beatmap_convert/decimal.h"
#include "game/tools/beatmap_convert/grid_beatmap_builder.h"
#include "game/tools/beatmap_convert/hit_sound_mixer.h"
#include "game/tools/beatmap_convert/hit_sound_sample_library.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace turnsong {

namespace {

namespace fs = std::filesystem;

constexpr int SECTION_LENGTH = 16; // steps
constexpr int MAX_FOLDER_NUMBER = 1000;
constexpr int LANES = 4;
constexpr float FIELD_WIDTH = 512; // width of the area for osu! objects

std::string Capitalize(const std::string& text) {
    const std::u32string letters = FromUtf8(text);
    return ToUpper(ToUtf8(letters.substr(0, 1))) + ToUtf8(letters.substr(1));
}

// Returns the tempo in beats per minute.
int TempoOf(const GridBeatmap& beatmap) {
    const UnsignedDecimal beatsPerSecond = UnsignedDecimal(std::int64_t(1000)) / UnsignedDecimal(beatmap.BPM);
    return int((beatsPerSecond * UnsignedDecimal(std::int64_t(60))).Rounded());
}

// Returns the name of the music file, which is in the beatmap's folder.
std::string MusicNameOf(const GridBeatmap& beatmap) {
    const std::string name = beatmap.SongPath.substr(1);
    if (!IsPlainName(name)) throw std::runtime_error("the beatmap names no music that lies beside it");
    return name;
}

// Returns the samples that are heard when objects are hit and when holds end.
std::vector<HitSound> FindHitSounds(const GridBeatmap& beatmap, const fs::path& folder) {
    const HitSoundSampleLibrary library = HitSoundSampleLibrary::LoadFolder(folder);
    std::vector<HitSound> sounds;
    const auto add = [&](std::int64_t time, int hitSound) {
        const BeatmapTimingPoint point = beatmap.TimingPointAt(time, true);
        const std::string sample = library.FindSample(point.SampleSet, hitSound, point.SampleIndex);
        if (!sample.empty()) sounds.push_back({time, sample});
    };
    for (const auto& object : beatmap.HitObjects) {
        add(object->StartTime, object->HitSound);
        if (dynamic_cast<const BeatmapHoldObject*>(object.get())) add(object->EndTime(), object->HitSound);
    }
    // Sounds of the same time are played one millisecond apart.
    std::ranges::stable_sort(sounds, {}, &HitSound::time);
    for (std::size_t i = 1; i < sounds.size(); ++i) sounds[i].time = std::max(sounds[i].time, sounds[i - 1].time + 1);
    return sounds;
}

}

BeatmapChartConverter::BeatmapChartConverter(const fs::path& beatmapPath, fs::path outputFolder)
    : Beatmap(GridBeatmapBuilder::Build(beatmapPath)), BeatmapPath(fs::absolute(beatmapPath)),
      OutputFolder(std::move(outputFolder)), random(std::random_device()()) {}

fs::path BeatmapChartConverter::Convert(const std::string& songName, const std::string& chartName, bool withHitSounds,
                                        int peakPercent, const ConverterOptions& options) {
    if (!IsPlainName(chartName)) throw std::invalid_argument(Format("\"{}\" can't be the name of a chart", chartName));
    if (peakPercent < 0 || peakPercent > 100) throw std::invalid_argument("a peak lies between 0 and 100 percent");
    const std::string name = Capitalize(chartName);
    LogInfo("Converting {} with {} hitobjects", name, Beatmap.HitObjects.size());
    ImportedChart chart = MakeChart(songName, options);

    fs::path folder = OutputFolder, audio = folder / "music";
    std::string before = name + "_";
    if (options.songFolder) {
        folder = audio = OutputFolder / Format("{}_{}", name, random.Range(0, MAX_FOLDER_NUMBER));
        before = "";
    }
    if (withHitSounds) {
        const fs::path beatmapFolder = BeatmapPath.parent_path();
        const std::vector<HitSound> hitSounds = FindHitSounds(Beatmap, beatmapFolder);
        chart.needsVoices = !hitSounds.empty();
        if (!chart.needsVoices) LogWarning("None of the beatmap's hit sounds lies beside it");
        if (chart.needsVoices) {
            fs::path music = audio / (before + "Inst.ogg");
            if (!fs::exists(music)) music = beatmapFolder / MusicNameOf(Beatmap);
            HitSoundMixer::MixHitSounds(music, hitSounds, audio / (before + "Voices.ogg"), beatmapFolder, peakPercent,
                                        options.onProgress);
        }
    }
    const fs::path file = folder / (ToLower(name) + ".json");
    ChartJsonFile::Save(chart, file);
    return file;
}

ImportedChart BeatmapChartConverter::MakeChart(const std::string& songName, const ConverterOptions& options) {
    ImportedChart chart;
    chart.songName = songName;
    chart.speed = std::clamp(options.speedFactor * Beatmap.OverallDifficulty / 3, 1.f, 3.f);
    chart.player1 = options.player1;
    chart.player2 = options.player2;

    Note section;
    section.lengthInSteps = SECTION_LENGTH;
    section.bpm = TempoOf(Beatmap);
    section.mustHitSection = true;
    chart.sections.push_back(section);
    for (const auto& object : Beatmap.HitObjects) {
        const auto* hold = dynamic_cast<const BeatmapHoldObject*>(object.get());
        section.sectionNotes.items = {{.startTime = double(object->StartTime),
                                       .lane = ChooseLane(object->Position, object->HitSound),
                                       .holdLength = hold ? double(hold->Duration) : 0}};
        chart.sections.push_back(section);
    }
    return chart;
}

int BeatmapChartConverter::ChooseLane(Vec2 position, int hitSound) {
    if (Beatmap.Osu_Gamemode == OsuGameMode::Mania && Beatmap.cs == LANES) // each column is a lane already
        return std::clamp(int(position.x / (FIELD_WIDTH / LANES)), 0, LANES - 1);
    if (Beatmap.Osu_Gamemode == OsuGameMode::Taiko) {
        if (hitSound != 0) lastLane = random.Range(hitSound == 8 ? 3 : 1, 5);
        return lastLane;
    }
    const double cell = Beatmap.MaxX / 16.0;
    if (cell == 0) return 0;
    return int(std::abs(std::fmod(std::floor(position.x / cell) + std::floor(position.y / cell), 4)));
}

}
