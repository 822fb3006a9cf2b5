// Turns an osu! beatmap into a chart of the game.
#include "engine/base/log.h"
#include "game/tools/beatmap_convert/beatmap_chart_converter.h"
#include <cstdio>
#include <stdexcept>

using namespace turnsong;

namespace {

constexpr const char* HELP = "beatmap_convert <beatmap.osu> <folder> <chart name> [switches]\n"
                             "\n"
                             "Writes <folder>/<chart name>.json.\n"
                             "\n"
                             "  --song <name>       the song's name; else the beatmap's title\n"
                             "  --speed <factor>    of the scroll speed; 1\n"
                             "  --player <id>       the player's singer; bf\n"
                             "  --opponent <id>     the opponent; gf\n"
                             "  --song-folder       a new folder for the chart and its sound\n"
                             "  --hit-sounds        mixes the beatmap's hit sounds into a voices track, with ffmpeg\n"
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
        else if (word == "--peak") request.peakPercent = int(number());
        else if (word.starts_with("--")) throw std::invalid_argument("there is no switch " + word);
        else request.places.push_back(word);
    }
    if (request.places.size() != 3) throw std::invalid_argument("a beatmap, a folder and a chart name are needed");
    return request;
}

void Convert(const Request& request) {
    BeatmapChartConverter converter(request.places[0], request.places[1]);
    const std::string songName = request.songName.empty() ? converter.Beatmap.Title : request.songName;
    const auto file =
        converter.Convert(songName, request.places[2], request.withHitSounds, request.peakPercent, request.options);
    std::printf("%s\n", file.c_str());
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
        Convert(Read({words + 1, words + count}));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
