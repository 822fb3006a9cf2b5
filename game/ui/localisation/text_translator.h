#pragma once
#include "game/core/singleton.h"
#include <map>
#include <string>

namespace turnsong {

// Translates the game's texts into the player's language. Code passes the English text; without a translation, it is
// returned as it is.
//
// The translations are in content/texts/, with a file for each screen or topic:
//     {"Not enough coin!": {"en": "Not enough coin!", "de": "..."}, ...}
class TextTranslator : public Singleton<TextTranslator> {
public:
    std::string GetCurrentLanguageTextByContentDefault(const std::string& english) const;
    Signal<std::string> onMissing; // called with a text that has no translation

    // The id has no effect. It only helps to find the text in the code.
    std::string GetCurrentLanguageText(const std::string& textId, const std::string& english) const {
        return GetCurrentLanguageTextByContentDefault(english);
    }

    // For entries whose key is an id; content/texts/ has none. Returns "" if the entry doesn't exist, and `english` if
    // it isn't translated or has another English text.
    std::string GetText(const std::string& textId, const std::string& english, const std::string& languageCode) const;
    std::string GetText(const std::string& textId, const std::string& languageCode) const; // "" if there is none

    // Returns the given font if the player's language is English, and otherwise the font of the game's titles.
    std::string GetFontByCurrentLanguage(const std::string& font) const;

private:
    void OnSingletonCreated() override;
    void AddTexts(const std::string& path);
    const std::string* Find(const std::string& entry, const std::string& languageCode) const;

    std::map<std::string, std::map<std::string, std::string>> translationTable; // entry, language, text

    FIELDS(TextTranslator, Component)
};

// Returns one of the game's English texts in the player's language.
inline std::string Translate(const std::string& english) {
    return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(english);
}

}
