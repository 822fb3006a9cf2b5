// Turns an osu! beatmap into a chart of the game.
#include "engine/base/log.h"
#include "game/tools/beatmap_convert/beatmap_chart_converter.h"
#include <algorithm>
#include <cctype>
#include <cstdio>
#include <filesystem>
#include <set>
#include <stdexcept>
#include <unistd.h>

using namespace turnsong;

namespace {

constexpr const char* HELP = "beatmap_convert <beatmap.osu> <folder> <chart name> [switches]\n"
                             "\n"
                             "Writes <folder>/<chart name>.json. Instead of a beatmap, a folder of them can be given:\n"
                             "then each chart's name ends with its difficulty, \"-hard\" for example.\n"
                             "\n"
                             "  --song <name>       the song's name; else the beatmap's title\n"
                             "  --speed <factor>    of the scroll speed; 1\n"
                             "  --player <id>       the player's singer; bf\n"
                             "  --opponent <id>     the opponent; gf\n"
                             "  --song-folder       a new folder for the chart and its sound\n"
                             "  --hit-sounds        mixes its hit sounds into a track below <folder>, with ffmpeg\n"
                             "  --peak <percent>    how loud that track may get; 95\n";

struct Request {
    std::vector<std::string> places; // beatmap, folder and chart name
    std::string songName;
    bool withHitSounds = false;
    int peakPercent = 95;
    ConverterOptions options;
};

Request Read(const std::vector<std::string>& words) {
    Request request;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        const auto next = [&] {
            if (++i == words.size()) throw std::invalid_argument(word + " needs a value");
            return words[i];
        };
        const auto number = [&] {
            const auto value = ReadNumber(next());
            if (!value) throw std::invalid_argument(word + " needs a number");
            return *value;
        };
        if (word == "--song") request.songName = next();
        else if (word == "--speed") request.options.speedFactor = float(number());
        else if (word == "--player") request.options.player1 = next();
        else if (word == "--opponent") request.options.player2 = next();
        else if (word == "--song-folder") request.options.songFolder = true;
        else if (word == "--hit-sounds") request.withHitSounds = true;
        // The value is clamped so that it fits into an int. The converter refuses -1 and 101.
        else if (word == "--peak") request.peakPercent = int(std::clamp(number(), -1.0, 101.0));
        else if (word.starts_with("--")) throw std::invalid_argument("there is no switch " + word);
        else request.places.push_back(word);
    }
    if (request.places.size() != 3) throw std::invalid_argument("a beatmap, a folder and a chart name are needed");
    return request;
}

void ShowProgress(int percent) {
    if (isatty(STDERR_FILENO)) std::fprintf(stderr, "\rhit sounds: %d %%%s", percent, percent == 100 ? "\n" : "");
}

// "My Song" and "Very Hard!" give "My Song-very-hard". The normal chart gets no ending, as the game expects.
std::string NameWithDifficulty(const std::string& chartName, const std::string& difficulty) {
    std::string ending;
    for (const char c : ToLower(difficulty)) {
        if (!std::ispunct(static_cast<unsigned char>(c)) && c != ' ') ending += c;
        else if (!ending.empty() && ending.back() != '-') ending += '-';
    }
    if (ending.ends_with('-')) ending.pop_back();
    return ending.empty() || ending == "normal" ? chartName : chartName + "-" + ending;
}

void Convert(const Request& request, const std::filesystem::path& beatmap, std::set<std::string>* charts = nullptr) {
    BeatmapChartConverter converter(beatmap, request.places[1]);
    const std::string songName = request.songName.empty() ? converter.Beatmap.Title : request.songName;
    std::string name = request.places[2];
    if (charts) name = NameWithDifficulty(name, converter.Beatmap.Version);
    if (charts && !charts->insert(name).second)
        throw std::runtime_error(Format("{}: another beatmap there has become {}.json", beatmap.string(), name));
    const auto file = converter.Convert(songName, name, request.withHitSounds, request.peakPercent, request.options);
    std::printf("%s\n", file.c_str());
}

// Converts all beatmaps of a folder. Reports and skips those that fail, and returns false if there were any.
bool ConvertFolder(const Request& request, const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> beatmaps;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".osu") beatmaps.push_back(entry.path());
    if (beatmaps.empty()) throw std::invalid_argument(folder.string() + " holds no beatmap");
    std::ranges::sort(beatmaps);
    bool areAllThere = true;
    std::set<std::string> charts;
    for (const auto& beatmap : beatmaps) {
        try {
            Convert(request, beatmap, &charts);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            areAllThere = false;
        }
    }
    return areAllThere;
}

bool Convert(Request request) {
    request.options.onProgress = ShowProgress;
    const std::filesystem::path source = request.places[0];
    if (std::filesystem::is_directory(source)) return ConvertFolder(request, source);
    Convert(request, source);
    return true;
}

}

int main(int count, char** words) {
    Log log;
    log.onLine = [](const Log::Line& line) {
        if (line.level != Log::Info) std::fprintf(stderr, "%s\n", line.text.c_str());
    };
    Provide provide(log);
    if (count < 2 || std::string_view(words[1]) == "--help") {
        std::fputs(HELP, stdout);
        return 0;
    }
    try {
        return Convert(Read({words + 1, words + count})) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
