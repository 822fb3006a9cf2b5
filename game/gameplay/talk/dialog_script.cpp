#include "game/gameplay/talk/dialog_script.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include <algorithm>

namespace turnsong {

// Returns the text up to the next colon, and removes both from `line`.
static std::string TakePart(std::string_view& line) {
    const std::size_t end = line.find(':');
    const std::string part(line.substr(0, end));
    line.remove_prefix(end == line.npos ? line.size() : end + 1);
    return part;
}

static DialogScript ReadJsonScript(const std::string& text, const std::string& name) {
    DialogScript script;
    for (const std::string& fault : ReadJson(text, TypeOf<DialogScript>(), BeginOf(script), {}, true))
        LogError("{}: {}", name, fault);
    return script;
}

DialogScript DialogScript::Read(const std::string& text, const std::string& name) {
    if (text.starts_with("{")) return ReadJsonScript(text, name);
    std::vector<std::string_view> lines = Split(text, "\n");
    std::erase_if(lines, [](std::string_view line) { return Trim(line).empty(); });
    const bool hasExpressions =
        std::ranges::all_of(lines, [](std::string_view line) { return std::ranges::count(line, ':') >= 3; });

    DialogScript script;
    for (std::string_view line : lines) {
        if (line.size() <= (hasExpressions ? 3 : 2)) continue; // too short to contain a text
        std::string_view rest = line.substr(1);
        if (rest.find(':') == rest.npos) {
            LogError("{}: nobody says \"{}\"", name, line);
            continue;
        }
        DialogLine& read = script.dialogue.emplace_back();
        read.portrait = TakePart(rest);
        if (hasExpressions) read.expression = TakePart(rest);
        read.text = rest.ends_with('\r') ? rest.substr(0, rest.size() - 1) : rest;
    }
    return script;
}

REGISTER(DialogLine)
REGISTER(DialogScript)

}
