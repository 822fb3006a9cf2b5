#include "game/ui/localisation/text_translator.h"
#include "engine/base/json_tree.h"
#include "engine/store/resources.h"
#include "engine/store/text_asset.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/language.h"

namespace turnsong {

REGISTER(TextTranslator)

void TextTranslator::OnSingletonCreated() {
    for (const std::string& path : The<Resources>().List("texts")) AddTexts(path);
}

void TextTranslator::AddTexts(const std::string& path) {
    const auto file = The<Resources>().Find<TextAsset>(path);
    Json table;
    try {
        table = ParseJson(file ? file->text : "");
    } catch (const std::exception& error) {
        return LogError("{} can't be read, and its texts stay English: {}", path, error.what());
    }
    for (const auto& [entry, texts] : table.items()) {
        auto& translations = translationTable[entry];
        for (const auto& [code, text] : texts.items())
            if (text.is_string() && text != "") translations[code] = text.get<std::string>();
    }
}

const std::string* TextTranslator::Find(const std::string& entry, const std::string& languageCode) const {
    const auto texts = translationTable.find(entry);
    if (texts == translationTable.end()) return nullptr;
    const auto text = texts->second.find(languageCode);
    return text == texts->second.end() ? nullptr : &text->second;
}

std::string TextTranslator::GetCurrentLanguageTextByContentDefault(const std::string& english) const {
    if (GameConfig::SETTING_LANGUAGE_ENABLE == 0) return english;
    const std::string code = Language::CurrentCode();
    if (const std::string* text = Find(english, code)) return *text;
    onMissing.Invoke(english);
    if (!translationTable.contains(english)) DebugLog::LogError("Không có data ngôn ngữ của content = {}", english);
    else DebugLog::LogError("Không có data cho ngôn ngữ {} của content = {}", code, english);
    return english;
}

std::string TextTranslator::GetText(const std::string& textId, const std::string& english,
                                    const std::string& languageCode) const {
    if (GameConfig::SETTING_LANGUAGE_ENABLE < 1) return english;
    if (!translationTable.contains(textId)) {
        DebugLog::LogError("Không có data ngôn ngữ của text_id = {}", textId);
        return "";
    }
    const std::string known = GetText(textId, "en");
    if (known != english) {
        DebugLog::LogError(
            "ERROR: text default trong game và trong data không giống nhau \n text_id = {} text_default = {}"
            " -- text trong data = {}",
            textId, english, known);
        return english;
    }
    if (const std::string* text = Find(textId, languageCode)) return *text;
    DebugLog::LogError("Không có data cho ngôn ngữ {} của text_id = {}", languageCode, textId);
    return english;
}

std::string TextTranslator::GetText(const std::string& textId, const std::string& languageCode) const {
    const std::string* text = Find(textId, languageCode);
    return text ? *text : "";
}

// Letters that this font lacks are drawn in the most similar font that has them.
constexpr const char* fontOfTitles = "Cherry Bomb";

std::string TextTranslator::GetFontByCurrentLanguage(const std::string& font) const {
    const bool isEnglish = GameConfig::SETTING_LANGUAGE_ENABLE == 0 || Language::CurrentCode() == "en";
    return isEnglish || font.empty() ? font : fontOfTitles;
}

}
