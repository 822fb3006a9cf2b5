#include "game/catalogue/timed_asset.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/content_fault.h"
#include "game/core/game_clock.h"

namespace turnsong {

REGISTER(TimedAsset)

std::optional<Date> ReadMoment(std::string text) {
    const bool isGreenwich = text.ends_with('Z');
    if (text.size() == std::string_view("2026-12-31").size()) text += "T00:00:00";
    const auto moment = ReadDate(isGreenwich ? text : text + 'Z');
    if (!moment || !isGreenwich) return moment;
    // Rounded, because the clock advances between the two calls. Sorting songs by dates that change can crash.
    const Clock& clock = The<Clock>();
    return *moment + std::chrono::round<std::chrono::minutes>(clock.LocalNow() - clock.UtcNow());
}

bool TimedAsset::IsRunning() const {
    const auto limit = [this](const std::string& text, const char* field, Date none) -> std::optional<Date> {
        if (text.empty()) return none;
        const auto moment = ReadMoment(text);
        if (!moment) LogContentFault(*this, field, '"' + text + "\" is no date, so this is off");
        return moment;
    };
    const auto start = limit(startTime, "startTime", Date::min()), end = limit(endTime, "endTime", Date::max());
    if (start && end && *end <= *start)
        LogContentFault(*this, "endTime", "isn't after startTime, so this is always off");
    const Date now = GameClock::Now();
    return start && end && *start <= now && now < *end;
}

}
