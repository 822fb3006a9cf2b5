#include "game/core/resource_families.h"
#include <algorithm>
#include <map>

namespace turnsong {

namespace {
std::map<std::string, std::function<std::vector<std::string>()>>& Lists() {
    static std::map<std::string, std::function<std::vector<std::string>()>> lists;
    return lists;
}
}

std::string DefaultId(std::string_view prefix) {
    const auto family = std::ranges::find(RESOURCE_FAMILIES, prefix, &ResourceFamily::prefix);
    return family == std::end(RESOURCE_FAMILIES) ? "" : std::string(family->defaultId);
}

void RegisterResourceList(const std::string& prefix, std::function<std::vector<std::string>()> ids) {
    Lists()[prefix] = std::move(ids);
}

std::vector<std::string> ResourceIds(const std::string& prefix) {
    const auto found = Lists().find(prefix);
    return found == Lists().end() ? std::vector<std::string>() : found->second();
}

}
