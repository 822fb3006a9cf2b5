#pragma once
#include <span>
#include <string>

namespace turnsong {

// What can be switched off from afar. The numbers and their remote keys stand in feature_flags.inc.
enum class FeatureFlag {
#define FLAG(number, name, key) name = number,
#include "game/services/remote/feature_flags.inc"
#undef FLAG
};
std::span<const std::string_view> NamesOf(FeatureFlag); // by number; those between are empty

namespace CommonExtensions {
std::string GetDescription(FeatureFlag); // its remote key, for RemoteConfig::GetRemoteInt
}

}
