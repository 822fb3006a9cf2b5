#pragma once
#include "game/core/singleton.h"
#include <map>
#include <string>

namespace turnsong {

// Gives the game's texts in the language that the player chose. The game passes its English texts; what has
// no translation comes back as it is.
//
// The texts stand in content/texts/, a file for each screen or whatever else belongs together:
//     {"Not enough coin!": {"en": "Not enough coin!", "de": "..."}, ...}
// Some entries are named by a number instead ("text_3000"); they hold while their English text is the game's.
class TextTranslator : public Singleton<TextTranslator> {
public:
    std::string GetCurrentLanguageTextByContentDefault(const std::string& english) const;
    Signal<std::string> onMissing; // a text was asked for that has no translation

    // The id is only for those who look for the text in the code.
    std::string GetCurrentLanguageText(const std::string& textId, const std::string& english) const {
        return GetCurrentLanguageTextByContentDefault(english);
    }

    std::string GetText(const std::string& textId, const std::string& english, const std::string& languageCode) const;
    std::string GetText(const std::string& textId, const std::string& languageCode) const; // or ""

    // The font of a label that has the given one in English. The game's own font has the letters of all languages.
    std::string GetFontByCurrentLanguage(const std::string& font) const;

private:
    void OnSingletonCreated() override;
    void AddTexts(const std::string& path);
    const std::string* Find(const std::string& entry, const std::string& languageCode) const;

    std::map<std::string, std::map<std::string, std::string>> translationTable; // entry, language, text

    FIELDS(TextTranslator, Component)
};

// The game's English text in the player's language.
inline std::string Translate(const std::string& english) {
    return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(english);
}

}
