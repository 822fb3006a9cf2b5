#include "engine/store/text_asset.h"
#include "game/core/language.h"
#include "game/ui/localisation/high_score.h"
#include "tests/support/player/player_in_game.h"

namespace turnsong {

class TranslatedLabels : public PlayerInGame {
protected:
    TranslatedLabels() {
        auto file = std::make_shared<TextAsset>();
        file->text = R"({"HighScore": {"de": "Rekord"}, "Play": {"de": "Spielen"}})";
        resources.Add("texts/some", file);
    }
    template<class T> T& Place(const std::string& text) {
        Object& object = *game.root.AddNew("label");
        object.SetActive(false);
        label = object.Add<Label>();
        label->text = text;
        T& translated = *object.Add<T>();
        translated.textUI = label;
        object.SetActive(true);
        game.Frame(0.1);
        return translated;
    }

    Ref<Label> label;
};

TEST_F(TranslatedLabels, ShowTheChosenLanguage) {
    Language::SetCurrent(0);
    TextTranslatorUI& translated = Place<TextTranslatorUI>("Play");
    EXPECT_EQ(label->text, "Spielen");
    Language::SetCurrent(Language::ENGLISH);
    translated.OnUpdateTextLandguage();
    EXPECT_EQ(label->text, "Play");
}

TEST_F(TranslatedLabels, KeepTextsThatCodeHasSet) {
    Language::SetCurrent(0);
    TextTranslatorUI& translated = Place<TextTranslatorUI>("Play");
    Object& parent = *game.root.AddNew("copies");

    Object* copy = Instantiate(*translated.object, &parent);
    game.Frame(0.1);
    EXPECT_EQ(copy->Get<Label>()->text, "Spielen");
    Language::SetCurrent(Language::ENGLISH);
    copy->Get<TextTranslatorUI>()->OnUpdateTextLandguage();
    EXPECT_EQ(copy->Get<Label>()->text, "Play") << "a copy doesn't mistake the translation for the English text";

    label->text = "first notice";
    copy = Instantiate(*translated.object, &parent);
    copy->Get<Label>()->text = "second notice"; // set before Start, which must not replace it
    game.Frame(0.1);
    copy->Get<TextTranslatorUI>()->OnUpdateTextLandguage();
    EXPECT_EQ(copy->Get<Label>()->text, "second notice");
}

TEST_F(TranslatedLabels, ShowABestScoreOrHide) {
    HighScore& best = Place<HighScore>("");
    EXPECT_FALSE(best.object->IsActive());
    PlayerDataStore::SetHighScoreIfHigher(GameMode::TwoZorbel, "s", 1234);
    best.RefreshInfo(GameMode::TwoZorbel, "s");
    EXPECT_TRUE(best.object->IsActive());
    EXPECT_EQ(label->text, "HighScore: 1,234");

    Language::SetCurrent(0);
    best.OnUpdateTextLandguage();
    EXPECT_EQ(label->text, "Rekord: 1\u00a0234");
    best.hasPrefix = false;
    best.OnUpdateTextLandguage();
    EXPECT_EQ(label->text, "1\u00a0234");

    best.RefreshInfo(GameMode::TwoZorbel, "other");
    EXPECT_FALSE(best.object->IsActive());
    best.OnUpdateTextLandguage();
    EXPECT_FALSE(best.object->IsActive()) << "that was another song's score";
}

}
