#include "engine/base/json_tree.h"
#include "engine/store/text_asset.h"
#include "game/core/language.h"
#include "game/ui/localisation/text_translator.h"
#include "tests/support/player/player_in_game.h"

namespace turnsong {

class Translations : public PlayerInGame {
protected:
    TextTranslator& Translator(const std::string& table) {
        auto file = std::make_shared<TextAsset>();
        file->text = table;
        resources.Add("texts/some", file);
        return TextTranslator::Instance();
    }
};

TEST_F(Translations, FollowTheLanguageAtOnce) {
    const TextTranslator& translator = Translator(R"({"Yes": {"en": "Yes", "de": "Ja", "fr": ""}, "No": 3})");
    const std::tuple<int, const char*, const char*> texts[] = {{0, "Yes", "Ja"},  {1, "Yes", "Yes"}, {3, "Yes", "Yes"},
                                                               {0, "yes", "yes"}, {0, "No", "No"},   {99, "Yes", "Yes"},
                                                               {-1, "Yes", "Yes"}};
    for (const auto& [language, english, shown] : texts) {
        Language::SetCurrent(language);
        EXPECT_EQ(translator.GetCurrentLanguageText("text_1", english), shown) << language;
    }
    EXPECT_FALSE(log.Has("Không có"));
    Language::SetCurrent(0);
    GameConfig::SETTING_LANGUAGE_ENABLE = 0;
    EXPECT_EQ(translator.GetCurrentLanguageTextByContentDefault("Yes"), "Yes");
}

TEST_F(Translations, WithAnIdHoldOnlyWhileTheEnglishTextIsTheSame) {
    const TextTranslator& translator = Translator(R"({"text_1": {"en": "Yes", "de": "Ja"}})");
    EXPECT_EQ(translator.GetText("text_1", "Yes", "de"), "Ja");
    EXPECT_EQ(translator.GetText("text_1", "Sure", "de"), "Sure");
    EXPECT_EQ(translator.GetText("text_1", "Yes", "fr"), "Yes");
    EXPECT_EQ(translator.GetText("text_2", "Yes", "de"), "");
    EXPECT_EQ(translator.GetText("text_1", "de"), "Ja");
    GameConfig::SETTING_LANGUAGE_ENABLE = -1;
    EXPECT_EQ(translator.GetText("text_1", "Yes", "de"), "Yes");
}

TEST_F(Translations, AreIgnoredIfTheirFileIsBroken) {
    Language::SetCurrent(0);
    EXPECT_EQ(Translator(R"({"Yes": {"de": )").GetCurrentLanguageTextByContentDefault("Yes"), "Yes");
    EXPECT_TRUE(log.Has("texts/some can't be read"));
    EXPECT_TRUE(log.Has("line 1, column 16")) << "where it breaks off";
}

TEST_F(Translations, ThatShipAreComplete) {
    Resources shipped({"content"});
    // Maps each text to its file. A text may be in only one file, because a change could miss a copy in another.
    std::map<std::string, std::string> places;
    for (const std::string& path : shipped.List("texts")) {
        const Json table = Json::parse(shipped.Find<TextAsset>(path)->text);
        for (const auto& [entry, texts] : table.items()) {
            const auto [known, isNew] = places.insert({entry, path});
            EXPECT_TRUE(isNew) << entry << " stands in " << path << " and in " << known->second;
            for (const std::string& code : GameConfig::LANGUAGES_CODE)
                EXPECT_NE(texts.value(code, ""), "") << entry << " in " << code << " (" << path << ")";
        }
    }
    EXPECT_FALSE(places.empty());
}

}
