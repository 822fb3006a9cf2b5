#include "game/core/content_fault.h"
#include "engine/base/log.h"
#include <set>

namespace turnsong {

void LogContentFault(const engine::Asset& content, const std::string& field, const std::string& what) {
    static std::set<std::string> told;
    const std::string fault = engine::Format("{}/{}: {}", content.name, field, what);
    if (told.insert(fault).second) engine::LogError("{}", fault);
}

}
