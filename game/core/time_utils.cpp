#include "game/core/time_utils.h"
#include "engine/base/text.h"
#include <algorithm>

namespace turnsong::TimeUtils {

using namespace engine;

namespace {

struct Parts {
    explicit Parts(int time)
        : days(time / 86400), hours(time / 3600 % 24), minutes(time / 60 % 60), seconds(time % 60) {}
    int days, hours, minutes, seconds;
};

}

std::string FormatClock(int time) {
    const Parts part(time);
    std::string text;
    if (part.days > 0) text += Format("{}:", part.days);
    if (part.hours > 0) text += Format("{}:", part.hours);
    if (part.minutes > 0) text += Format("{:00}:", part.minutes);
    return text + Format("{:00}", part.seconds);
}

std::string FormatDuration(int time) {
    const Parts part(time);
    std::string text;
    if (part.days > 0) text += Format("{}d ", part.days);
    if (part.hours > 0) text += Format("{}h ", part.hours);
    if (part.minutes > 0) text += Format("{}m ", part.minutes);
    return text + Format("{}sec", part.seconds);
}

std::string FormatThousands(double value) { return ShowNumber(value, "#,###0"); }

bool ContainsIgnoreCase(const std::vector<std::string>& texts, const std::string& value) {
    return std::ranges::any_of(texts, [&](const std::string& text) { return ToLower(text) == ToLower(value); });
}

}
