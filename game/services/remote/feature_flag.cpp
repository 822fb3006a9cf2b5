#include "game/services/remote/feature_flag.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"

namespace turnsong {

static std::string_view KeyOf(const int& field) { return GameConfig::RemoteKeyOf(field); }

std::string CommonExtensions::GetDescription(FeatureFlag flag) {
    switch (flag) {
#define FLAG(number, name, key) \
    case FeatureFlag::name: return std::string(key);
#include "game/services/remote/feature_flags.inc"
#undef FLAG
    }
    return "";
}

std::span<const std::string_view> NamesOf(FeatureFlag) {
    static const auto names = [] {
        std::vector<std::string_view> named;
#define FLAG(number, name, key)                                    \
    named.resize(std::max(named.size(), std::size_t(number) + 1)); \
    named[number] = #name;
#include "game/services/remote/feature_flags.inc"
#undef FLAG
        return named;
    }();
    return names;
}

}
