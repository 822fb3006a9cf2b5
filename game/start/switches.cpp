#include "game/start/switches.h"
#include "engine/base/text.h"
#include <algorithm>
#include <stdexcept>

namespace turnsong {
using namespace engine;

namespace {

double ReadSecond(std::string_view text, const std::string& who) {
    const auto second = ReadNumber(text);
    if (!second) throw std::runtime_error(who + " needs a number of seconds");
    return *second;
}

void ReadSize(std::string_view text, Switches& switches) {
    const auto sides = Split(text, "x");
    const auto width = ReadInteger(sides.front()), height = ReadInteger(sides.back());
    const auto isFine = [](const auto& side) { return side && *side >= 100 && *side <= 8000; };
    if (sides.size() != 2 || !isFine(width) || !isFine(height))
        throw std::runtime_error("--size needs a width and a height in pixels, such as 1080x2400");
    switches.width = int(*width);
    switches.height = int(*height);
    switches.isSizeGiven = true;
}

std::string NamesOfModes() {
    std::string names;
    for (const std::string_view name : NamesOf(GameMode())) names += " " + std::string(name);
    return names;
}

bool ReadIsOpenGl(std::string_view text) {
    if (text != "opengl" && text != "memory") throw std::runtime_error("--draw needs opengl or memory");
    return text == "opengl";
}

Switches::Tap ReadTap(std::string_view text) {
    const std::size_t colon = text.find(':');
    if (colon == text.npos) throw std::runtime_error("--tap needs a second and a name, such as 1.5:play");
    return {ReadSecond(text.substr(0, colon), "--tap"), std::string(text.substr(colon + 1))};
}

}

Switches::Switches(const std::vector<std::string>& words) {
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        const auto next = [&] {
            if (++i == words.size()) throw std::runtime_error(word + " needs a value");
            return words[i];
        };
        if (word == "--headless") isHeadless = true;
        else if (word == "--debug") isDebug = true;
        else if (word == "--draw") drawsFrames = true, usesOpenGl = ReadIsOpenGl(next());
        else if (word == "--scene") scene = next();
        else if (word == "--song") song = next();
        else if (word == "--data") data = next();
        else if (word == "--language") language = next();
        else if (word == "--size") ReadSize(next(), *this);
        else if (word == "--tap") taps.push_back(ReadTap(next()));
        else if (word == "--picture") pictures.push_back(ReadSecond(next(), word));
        else if (word == "--difficulty") {
            const auto named = ValueNamed<DifficultMode>(next());
            if (!named) throw std::runtime_error("the difficulties are easy, normal, hard and hell");
            difficulty = *named;
        } else if (word == "--mode") {
            mode = ValueNamed<GameMode>(next());
            if (!mode) throw std::runtime_error("the modes are" + NamesOfModes());
        } else if (word == "--seed") {
            const auto number = ReadInteger(next());
            if (!number || *number < 1) throw std::runtime_error("--seed needs a whole number from 1 on");
            seed = std::uint64_t(*number);
        } else throw std::runtime_error("there is no switch " + word + "; see ./play --help");
    }
    if (drawsFrames && !isHeadless) throw std::runtime_error("--draw is for runs without a window: --headless");
    std::ranges::sort(pictures);
}

}
