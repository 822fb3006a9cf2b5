#include "game/tools/beatmap_convert/chart_json_file.h"
#include "engine/base/json_tree.h"
#include "engine/base/text.h"
#include "engine/store/files.h"
#include <climits>
#include <cmath>
#include <stdexcept>

namespace turnsong::ChartJsonFile {

namespace {

constexpr int LEAD_IN_STEPS = 16;

// The file contains no spaces, not even in names.
std::string Quote(const std::string& text) {
    return Json(Replace(text, " ", "")).dump(-1, ' ', false, Json::error_handler_t::replace);
}

int ToInt(double value) {
    if (!(std::abs(value) < INT_MAX)) throw std::runtime_error(Format("{} doesn't fit into a chart", value));
    return int(value);
}

std::string ToText(float value) {
    const std::string text = ShowNumber(value);
    return text.find_first_of(".e") == text.npos ? text + ".0" : text;
}

std::string ToText(const Note& section, int lengthInSteps, const std::vector<ImportedChartNote>& notes) {
    std::string list;
    for (const ImportedChartNote& note : notes)
        list +=
            Format("{}[{},{},{}]", list.empty() ? "" : ",", ToInt(note.startTime), note.lane, ToInt(note.holdLength));
    return Format(R"({{"lengthInSteps":{},"bpm":{},"changeBPM":{},"mustHitSection":{},"typeOfSection":{},)",
                  lengthInSteps, section.bpm, section.changeBPM, section.mustHitSection, section.typeOfSection) +
           Format(R"("sectionNotes":[{}]}})", list);
}

}

std::string ToText(const ImportedChart& chart) {
    if (chart.sections.empty()) throw std::runtime_error("the chart has no sections");
    const Note& first = chart.sections[0];
    std::string sections = ToText(first, LEAD_IN_STEPS, {});
    for (const Note& section : chart.sections)
        sections += "," + ToText(section, ToInt(section.lengthInSteps), section.sectionNotes.items);

    // The file contains the sections twice, because some readers look for them outside of "song".
    return Format(R"({{"song":{{"song":{},"player1":{},"player2":{},"needsVoices":{},"sectionLengths":[],"sections":{},)",
                  Quote(chart.songName), Quote(chart.player1), Quote(chart.player2), chart.needsVoices,
                  chart.sections.size()) +
           Format(R"("notes":[{0}],"bpm":{1},"speed":{2}}},"notes":[{0}]}})", sections, first.bpm, ToText(chart.speed));
}

void Save(const ImportedChart& chart, const std::filesystem::path& file) {
    const std::filesystem::path place = std::filesystem::absolute(file);
    if (!Files(place.parent_path()).Write(place.filename().string(), ToText(chart)))
        throw std::runtime_error(Format("{} can't be written", file.string()));
}

}
