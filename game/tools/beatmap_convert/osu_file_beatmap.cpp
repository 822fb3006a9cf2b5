#include "game/tools/beatmap_convert/osu_file_beatmap.h"
#include "engine/base/log.h"
#include "game/tools/beatmap_convert/beatmap_file.h"
#include "game/tools/beatmap_convert/osu_file_parser.h"

namespace turnsong {

OsuFileBeatmap::OsuFileBeatmap(const std::filesystem::path& file, bool loadHitObjects)
    : LoadHitObjects(loadHitObjects) {
    OsuFileParser(*this).Parse(ReadBeatmapFile(file));
    LogInfo("Beatmap parsed successfully! {}{}", file.string(), Describe());
}

std::string OsuFileBeatmap::Describe() const {
    std::string text;
    const auto add = [&](std::string_view label, const FormatArgument& value) {
        text += Format("{}: {}\n", label, value.As(""));
    };
    add("FormatVersion", FormatVersion);
    add("AudioFileName", AudioFileName);
    add("AudioLeadIn", AudioLeadIn);
    add("Mode", Mode);
    add("Video", Video);
    add("VideoStartUp", VideoStartUp);
    add("Breaks", Breaks.size());
    add("Title", Title);
    add("Artist", Artist);
    add("Creator", Creator);
    add("Version", Version);
    add("Source", Source);
    add("Tags", Tags.size());
    add("HpDrainRate", HpDrainRate);
    add("CircleSize", CircleSize);
    add("OverallDifficulty", OverallDifficulty);
    add("ApproachRate", ApproachRate);
    add("SliderMultiplier", SliderMultiplier);
    add("SliderTickRate", SliderTickRate);
    add("TimingPoints", TimingPoints.List().size());
    add("HitObjects", HitObjects.size());
    add("Background", Background);
    add("MaxX", MaxX);
    add("MaxY", MaxY);
    add("MinX", MinX);
    add("MinY", MinY);
    return text;
}

}
