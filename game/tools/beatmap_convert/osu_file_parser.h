#pragma once
#include "game/tools/beatmap_convert/osu_file_beatmap.h"
#include <string>
#include <string_view>

namespace turnsong {

// Fills a beatmap from the text of an osu! file. Unknown content is ignored, and a number that can't be read is 0.
// Throws if a line is malformed; the message names the line.
class OsuFileParser {
public:
    explicit OsuFileParser(OsuFileBeatmap& beatmap) : beatmap(beatmap) {}

    void Parse(std::string_view text);

    static int ParseInt(std::string_view text); // "100.5" is 100
    static float ParseFloat(std::string_view text);

private:
    using Fields = std::vector<std::string_view>;

    void ParseLine(std::string_view line);
    void ParseKeyValue(std::string_view line);
    void ParseVersion(std::string_view line);
    void ParseEvent(std::string_view line);
    void ParseTimingPoint(const Fields&);
    void ParseHitObject(const Fields&);
    std::unique_ptr<OsuHitObject> ParseSlider(const Fields&, bool isLongNote) const;

    OsuFileBeatmap& beatmap;
    std::string currentSection; // in lower case, with its brackets
    int currentLine = 0;
};

}
