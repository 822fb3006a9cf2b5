#pragma once
#include "engine/base/math.h"
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace turnsong {
using namespace engine;

// The game's tunable values. They have their defaults until the remote configuration sets others. The fields are listed
// in game_config_fields.inc, with their types, defaults and remote keys.
class GameConfig {
    using Text = std::string;
    using Texts = std::vector<std::string>;
    using Floats = std::vector<float>;
    using Grid = std::vector<std::vector<int>>;

public:
#define CONFIG(type, key, name, ...) static type name;
#include "game/core/game_config_fields.inc"
#undef CONFIG

    struct Field {
        std::string_view name;
        std::string_view remoteKey; // empty: never set by remote configuration
        std::variant<bool*, int*, float*, Text*, Color*, Vec3*, Texts*, Floats*, Grid*> value;
    };
    static std::span<const Field> Fields();
    static std::string_view RemoteKeyOf(const int& field);

    static void Reset();           // restores all defaults, at the start of the game
    static std::string GAME_URL(); // this game's page in the app store; empty without a store
};

}
