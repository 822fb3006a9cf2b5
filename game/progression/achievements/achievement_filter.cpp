#include "game/progression/achievements/achievement_filter.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(BaseAchievementFilter)
REGISTER(PlayFilter)

std::vector<const IMatchResultFilter*> MatchResultFiltersOf(const Filters& filters) {
    std::vector<const IMatchResultFilter*> found;
    for (const FilterPtr& filter : filters)
        if (const auto* one = dynamic_cast<const IMatchResultFilter*>(filter.get())) found.push_back(one);
    return found;
}

const BaseAchievementFilter* FirstAvatarOf(const Filters& filters) {
    for (const FilterPtr& filter : filters)
        if (filter->IsAvatarAchievementFilter()) return filter.get();
    return nullptr;
}

std::string Translated(const std::string& english) {
    return english.empty() ? "" : TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(english);
}

std::string Colored(const char* color, const std::string& text) { return Format("<color={}>{}</color>", color, text); }

}
