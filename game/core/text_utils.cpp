#include "game/core/text_utils.h"
#include "engine/base/text.h"
#include "game/core/language.h"
#include "game/core/time_utils.h"
#include <algorithm>
#include <unordered_map>

namespace turnsong::TextUtils {

using namespace engine;

// Many languages use a decimal comma, so that "1,234" would mean a little more than one. Their numbers get spaces.
std::string FormatThousands(double value) {
    const std::string code = Language::CurrentCode(), text = TimeUtils::FormatThousands(value);
    return code == "en" || code == "ja" || code == "ko" || code == "zh-CN" ? text : Replace(text, ",", "\u00a0");
}

std::string RemoveVietnameseAccents(const std::string& text) {
    static const auto plain = [] {
        constexpr std::pair<char32_t, std::u32string_view> accented[] = {{'a', U"áàảãạâấầẩẫậăắằẳẵặ"},
                                                                         {'A', U"ÁÀẢÃẠÂẤẦẨẪẬĂẮẰẲẴẶ"},
                                                                         {'d', U"đ"},
                                                                         {'D', U"Đ"},
                                                                         {'e', U"éèẻẽẹêếềểễệ"},
                                                                         {'E', U"ÉÈẺẼẸÊẾỀỂỄỆ"},
                                                                         {'i', U"íìỉĩị"},
                                                                         {'I', U"ÍÌỈĨỊ"},
                                                                         {'o', U"óòỏõọôốồổỗộơớờởỡợ"},
                                                                         {'O', U"ÓÒỎÕỌÔỐỒỔỖỘƠỚỜỞỠỢ"},
                                                                         {'u', U"úùủũụưứừửữự"},
                                                                         {'U', U"ÚÙỦŨỤƯỨỪỬỮỰ"},
                                                                         {'y', U"ýỳỷỹỵ"},
                                                                         {'Y', U"ÝỲỶỸỴ"}};
        std::unordered_map<char32_t, char32_t> table;
        for (const auto& [letter, forms] : accented)
            for (char32_t form : forms) table[form] = letter;
        return table;
    }();
    std::u32string letters = FromUtf8(text);
    for (char32_t& letter : letters)
        if (const auto found = plain.find(letter); found != plain.end()) letter = found->second;
    return ToUtf8(letters);
}

namespace {

constexpr std::size_t LONGEST_EMAIL = 254;

bool IsLetterOrDigit(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }

bool IsWord(std::string_view word) {
    return !word.empty() && std::ranges::all_of(word, [](char c) {
        return IsLetterOrDigit(c) || std::string_view("!#$%&'*+/=?^_`{|}~-").find(c) != std::string_view::npos;
    });
}

bool IsDomainLabel(std::string_view label) {
    return !label.empty() && IsLetterOrDigit(label.front()) && IsLetterOrDigit(label.back()) &&
           std::ranges::all_of(label, [](char c) { return IsLetterOrDigit(c) || c == '-'; });
}

}

// Accepts addresses like "a.b@c.org": one or more words separated by dots, "@", and a domain with at least one dot.
// Ignores a line break at the end.
bool IsValidEmail(const std::string& text) {
    std::string_view address = text;
    if (address.ends_with('\n')) address.remove_suffix(1);
    const std::size_t at = address.find('@');
    if (address.size() > LONGEST_EMAIL || at == address.npos) return false;
    const auto labels = Split(address.substr(at + 1), ".");
    return std::ranges::all_of(Split(address.substr(0, at), "."), IsWord) && labels.size() >= 2 &&
           std::ranges::all_of(labels, IsDomainLabel);
}

}
