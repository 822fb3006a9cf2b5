#include "game/core/debug_console.h"
#include "engine/base/log.h"
#include "game/core/player_data_store.h"

namespace turnsong {

namespace {

// Splits a line at its spaces, except between quotation marks.
std::vector<std::string> SplitWords(std::string_view line) {
    std::vector<std::string> words;
    bool isQuoted = false, isInWord = false;
    for (char c : line) {
        if (c == '"') {
            if (!isInWord) words.emplace_back();
            isQuoted = !isQuoted;
            isInWord = true;
        } else if (c == ' ' && !isQuoted) {
            isInWord = false;
        } else {
            if (!isInWord) words.emplace_back();
            isInWord = true;
            words.back() += c;
        }
    }
    return words;
}

}

DebugConsole& DebugConsole::Instance() {
    static DebugConsole console;
    return console;
}

std::optional<int> DebugConsole::Read(const std::string& word, std::optional<int>) {
    const auto value = ReadInteger(word);
    if (!value || *value != int(*value)) return {};
    return int(*value);
}

std::optional<float> DebugConsole::Read(const std::string& word, std::optional<float>) {
    const auto value = ReadNumber(word);
    if (!value) return {};
    return float(*value);
}

bool DebugConsole::Run(std::string_view line) {
    std::vector<std::string> words = SplitWords(line);
    const auto command = words.empty() || !PlayerDataStore::IsDebugMode ? commands.end() : commands.find(words[0]);
    if (command == commands.end()) {
        LogWarning("There is no debug command \"{}\"", line);
        return false;
    }
    words.erase(words.begin());
    if (command->second.run(words)) return true;
    LogWarning("The arguments don't fit: {}", line);
    return false;
}

std::vector<std::string> DebugConsole::Help() const {
    std::vector<std::string> lines;
    if (PlayerDataStore::IsDebugMode)
        for (const auto& [code, command] : commands) lines.push_back(code + ": " + command.description);
    return lines;
}

}
