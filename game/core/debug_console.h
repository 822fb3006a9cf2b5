#pragma once
#include "engine/base/text.h"
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

namespace turnsong {
using namespace engine;

// Commands that testers type while the game runs. A command consists of a code and its arguments, for example dct
// "25/12/2026 08:30:00". They are available only in debug mode.
class DebugConsole {
public:
    static DebugConsole& Instance();

    // Arguments are int, float or std::string. A new command replaces an older one with the same code.
    template<class... A>
    void AddCommand(const std::string& code, const std::string& description, void (*operation)(A...)) {
        commands[code] = {description, [operation](const std::vector<std::string>& words) {
                              if (words.size() != sizeof...(A)) return false;
                              [[maybe_unused]] auto word = words.begin();
                              const std::tuple<std::optional<A>...> arguments{Read(*word++, std::optional<A>())...};
                              return std::apply(
                                  [operation](const auto&... argument) {
                                      const bool areReadable = (argument.has_value() && ...);
                                      if (areReadable) operation(*argument...);
                                      return areReadable;
                                  },
                                  arguments);
                          }};
    }

    bool Run(std::string_view line);       // logs a warning and returns false if the line isn't valid
    std::vector<std::string> Help() const; // a line for each command, such as "kc: Khong chet"

private:
    static std::optional<int> Read(const std::string& word, std::optional<int>);
    static std::optional<float> Read(const std::string& word, std::optional<float>);
    static std::optional<std::string> Read(std::string word, std::optional<std::string>) { return word; }

    struct Command {
        std::string description;
        std::function<bool(const std::vector<std::string>&)> run;
    };
    std::map<std::string, Command> commands;
};

}
