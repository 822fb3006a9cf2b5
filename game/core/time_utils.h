#pragma once
#include <string>
#include <vector>

namespace turnsong::TimeUtils {

std::string FormatClock(int seconds);      // 65 is "01:05", 3605 "1:05", 5 "05": zero hours and minutes are left out
std::string FormatDuration(int seconds);   // "1d 1h 1m 1sec"
std::string FormatThousands(double value); // "1,234,567"

bool ContainsIgnoreCase(const std::vector<std::string>& texts, const std::string& value);

}
