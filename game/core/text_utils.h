#pragma once
#include <string>

namespace turnsong::TextUtils {

std::string FormatThousands(double value); // "1,234,567", or "1 234 567" in languages with a decimal comma
std::string RemoveVietnameseAccents(const std::string& text); // "Sơn Tùng" becomes "Son Tung"; keeps other accents
bool IsValidEmail(const std::string& text);

}
