#pragma once
#include <span>
#include <string>

namespace turnsong {

// Features that can be switched off remotely. Their numbers and remote keys are in feature_flags.inc.
enum class FeatureFlag {
#define FLAG(number, name, key) name = number,
#include "game/services/remote/feature_flags.inc"
#undef FLAG
};
std::span<const std::string_view> NamesOf(FeatureFlag); // indexed by number; empty for unused numbers

namespace CommonExtensions {
std::string GetDescription(FeatureFlag); // the flag's remote key, for RemoteConfig::GetRemoteInt
}

}
