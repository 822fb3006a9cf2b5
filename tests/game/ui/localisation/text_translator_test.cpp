#include "engine/store/resources.h"
#include "engine/store/text_asset.h"
#include "game/ui/localisation/language.h"
#include "game/ui/localisation/text_translator.h"
#include "tests/game/core/new_player.h"

namespace turnsong {

class Translations : public NewPlayer {
protected:
    TextTranslator& Translator(const std::string& table) {
        auto file = std::make_shared<TextAsset>();
        file->text = table;
        resources.Add("TextTranslator", file);
        return TextTranslator::Instance();
    }

    Game game{clock};
    Scenes scenes{game};
    Resources resources{{}};
    Provide<Game> providedGame{game};
    Provide<Scenes> providedScenes{scenes};
    Provide<Resources> providedResources{resources};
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
    EXPECT_TRUE(log.lines.empty() || !log.Has("Không có"));
    Language::SetCurrent(0);
    GameConfig::SETTING_LANGUAGE_ENABLE = 0;
    EXPECT_EQ(translator.GetCurrentLanguageTextByContentDefault("Yes"), "Yes");
}

TEST_F(Translations, ById_HoldOnlyWhileTheEnglishTextIsTheSame) {
    const TextTranslator& translator = Translator(R"({"text_1": {"en": "Yes", "de": "Ja"}})");
    EXPECT_EQ(translator.GetText("text_1", "Yes", "de"), "Ja");
    EXPECT_EQ(translator.GetText("text_1", "Sure", "de"), "Sure");
    EXPECT_EQ(translator.GetText("text_1", "Yes", "fr"), "Yes");
    EXPECT_EQ(translator.GetText("text_2", "Yes", "de"), "");
    EXPECT_EQ(translator.GetText("text_1", "de"), "Ja");
    GameConfig::SETTING_LANGUAGE_ENABLE = -1;
    EXPECT_EQ(translator.GetText("text_1", "Yes", "de"), "Yes");
}

TEST_F(Translations, AreNoneInABrokenFile) {
    Language::SetCurrent(0);
    EXPECT_EQ(Translator(R"({"Yes": {"de": )").GetCurrentLanguageTextByContentDefault("Yes"), "Yes");
    EXPECT_TRUE(log.Has("TextTranslator can't be read"));
}

// What ships has every language for every text.
TEST_F(Translations, AreComplete) {
    Resources shipped({"content"});
    Provide<Resources> provided(shipped);
    const TextTranslator& translator = TextTranslator::Instance();
    for (const char* english : {"HighScore", "Yes", "No"})
        for (const std::string& code : GameConfig::LANGUAGES_CODE)
            EXPECT_NE(translator.GetText(english, code), "") << english << code;
}

}
