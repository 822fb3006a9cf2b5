#pragma once
#include "engine/base/clock.h"
#include <optional>
#include <string>
#include <string_view>

namespace turnsong {
using namespace engine;

// "12/31/2026 23:59", month first: the format in which the times of downloads and submissions are stored.
std::string StampOf(Date);
std::optional<Date> ReadStamp(std::string_view);

// Returns the hours since a stored time, or nullopt if there is none or it can't be read.
std::optional<double> HoursSince(std::string_view stamp, Date now);

}
