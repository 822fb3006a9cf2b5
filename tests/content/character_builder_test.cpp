#include "engine/store/files.h"
#include "game/core/player_storage.h"
#include "game/gameplay/run/game_controller.h"
#include "game/screens/wardrobe/character_builder_view.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class CharacterBuilder : public testing::Test {
protected:
    CharacterBuilder() {
        Files(content).Write("gifs/damaged.gif", "GIF89a");
        StartGame(stage.app);
        stage.Load("scenes/CharacterBuilder");
        stage.Run(0.5);
    }

    // Saves a record under this id, and returns the status text of the page.
    std::string Save(const char* id, const std::string& record) {
        CharacterBuilderView& view = *stage.Find<CharacterBuilderView>();
        view.inputFieldId->Set(id);
        view.inputFieldData->Set(record);
        stage.Tap("save");
        stage.Run(0.5);
        return view.statusText->text;
    }

    TemporaryFolder content;
    Stage stage{"", {.content = {content}}};
};

constexpr const char* ONE_POSE = R"({"id": "other", "animations": [{"name": "Idle", "file": "gifs/scrap/Idle"}]})";

}

TEST_F(CharacterBuilder, SavesAndSelectsSingers) {
    EXPECT_EQ(Save("mine", ONE_POSE), "mine is saved");
    EXPECT_EQ(CharacterGifData::Load("mine")->id, "mine");
    Save("yours", ONE_POSE);
    Save("mine", ONE_POSE);
    EXPECT_EQ(CharacterBuilderView::GifBoyfriends(), "mine,yours");
    stage.Tap("use");
    EXPECT_EQ(PlayerStorage::InUse(""), "mine");
}

TEST_F(CharacterBuilder, ASingerWithoutAnIconGetsTheStrangersIcon) {
    Save("mine", ONE_POSE);
    stage.Tap("use");
    OpenSong(stage.app, "slowboat", DifficultMode::normal, GameMode::FreePlay);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isLevelLoaded; }));
    EXPECT_EQ(TheRun().healthBar->myIcon->picture->name, "art/wardrobe/stranger") << "not the icon of Pell";
}

TEST_F(CharacterBuilder, ShowsAPoseUntilTheNextOne) {
    CharacterBuilderView& view = *stage.Find<CharacterBuilderView>();
    for (const GifAnimation& pose : std::vector(view.character->characterData->animations)) {
        EXPECT_EQ(view.character->curAnim, pose.name);
        stage.Tap("after");
        stage.Run(2);
    }
    EXPECT_EQ(view.statusText->text, "0." + view.character->curAnim);
}

TEST_F(CharacterBuilder, ReportsAnInvalidRecordAndSavesNothing) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"a", "{\"speed\": \"fast\"}", "/speed: is no number"},
        {"a", "{\"speed\": ", "is no JSON"},
        {"../a", ONE_POSE, "../a can't be saved"}};
    for (const auto& [id, record, said] : cases) EXPECT_NE(Save(id, record).find(said), std::string::npos) << said;
    EXPECT_EQ(The<Files>().List("characters"), std::vector<std::string>());
    EXPECT_EQ(CharacterBuilderView::GifBoyfriends(), "");
}

TEST_F(CharacterBuilder, SavesARecordWhoseGifsAreDamaged) {
    const char* record = R"({"animations": [{"name": "Idle", "file": "gifs/damaged"}]})";
    const std::string said = Save("a", record);
    EXPECT_TRUE(said.starts_with("a is saved")) << said;
    EXPECT_NE(said.find("gifs/damaged can't be used"), std::string::npos) << said;
    EXPECT_EQ(CharacterGifData::Load("a")->animations.size(), 1);
}

TEST_F(CharacterBuilder, ShowsAndKeepsAFileThatIsInvalid) {
    const std::string unfinished = R"({"id": "mine", "animations": [{)";
    The<Files>().Write("characters/gif/mine.json", unfinished);
    CharacterBuilderView& view = *stage.Find<CharacterBuilderView>();
    view.inputFieldId->Set("mine");
    view.OnLoadButtonClick();
    EXPECT_EQ(view.inputFieldData->Text(), unfinished);
    stage.Tap("save");
    stage.Run(0.5);
    EXPECT_EQ(The<Files>().Read("characters/gif/mine.json"), unfinished);
}

TEST_F(CharacterBuilder, ItsTextIsEditedWithAKeyboard) {
    LongTextField& data = *stage.Find<LongTextField>();
    data.Set("ab\ncd\ne");
    stage.Tap("data");
    const auto press = [&](std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            stage.app.input.PressKey(key);
            stage.app.input.ReleaseKey(key);
            stage.Frame();
        }
    };
    for (int i = 0; i < 3; ++i) press({Key::Up});
    press({Key::Down, Key::Left, Key::Backspace, Key::Enter});
    stage.app.input.Type("ö");
    stage.Frame();
    EXPECT_EQ(data.Text(), "ab\n\nöd\ne");
}

}
