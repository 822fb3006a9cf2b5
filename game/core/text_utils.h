#pragma once
#include <string>

namespace turnsong::TextUtils {

std::string FormatThousands(double value);                    // "1,234,567"
std::string RemoveVietnameseAccents(const std::string& text); // "Sơn Tùng" is "Son Tung": for searches
std::string ForSearch(const std::string& text);               // without accents and capitals
bool IsValidEmail(const std::string& text);

}
