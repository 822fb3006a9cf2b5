#include "game/core/time_stamp.h"
#include "engine/base/text.h"

namespace turnsong {

using namespace std::chrono;

std::string StampOf(Date date) {
    const auto day = floor<days>(date);
    const year_month_day ymd(day);
    const auto minute = floor<minutes>(date - day).count();
    return Format("{:00}/{:00}/{:0000} {:00}:{:00}", unsigned(ymd.month()), unsigned(ymd.day()), int(ymd.year()),
                  minute / 60, minute % 60);
}

std::optional<Date> ReadStamp(std::string_view stamp) {
    if (stamp.size() != 16) return {};
    const auto part = [&](std::size_t at, std::size_t size) { return std::string(stamp.substr(at, size)); };
    const auto date = ReadDate(part(6, 4) + "-" + part(0, 2) + "-" + part(3, 2) + "T" + part(11, 5) + ":00Z");
    return date && StampOf(*date) == stamp ? date : std::nullopt; // the comparison rejects wrong separators
}

std::optional<double> HoursSince(std::string_view stamp, Date now) {
    const auto then = ReadStamp(stamp);
    if (!then) return {};
    return duration<double, std::ratio<3600>>(now - *then).count();
}

}
