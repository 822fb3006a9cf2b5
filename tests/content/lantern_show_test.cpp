// The song "Wide Awake": the player taps letters to spell a word, and the stage has tricks of its own.
#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "engine/ui/list_view.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/songs/song_ui.h"
#include "game/gameplay/cues/text_game_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/stage/color_from_video.h"
#include "game/gameplay/stage/music_effects.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>

namespace turnsong {

class LanternShow : public testing::Test {
protected:
    LanternShow() { StartGame(stage.app); }

    // Taps the mug that shows this letter.
    void TapLetter(char letter) {
        for (const auto& mug : TextGameController::ins->textList)
            if (mug->object->IsActive() && mug->text == std::string(1, letter))
                return stage.Tap("panel/" + mug->object->name);
        ADD_FAILURE() << "there is no " << letter;
    }
    bool AreLettersShown() { return stage.Has<Label>("mug 1") || stage.Has<Label>("mug 4"); }

    Stage stage;
};

TEST_F(LanternShow, SpellingTheWordGivesHealthAndPoints) {
    PlaySong(stage, "wideawake", 30.5);
    GameController& run = TheRun();
    ASSERT_TRUE(AreLettersShown());
    run.healthBar->SetPlayerHealth(10);
    run.score = 1000;
    const std::string word = TextGameController::ins->currentText;
    EXPECT_EQ(word.size(), 4u);
    for (const char letter : word) TapLetter(letter);
    EXPECT_FALSE(AreLettersShown());
    EXPECT_EQ(run.score, 1100);
    EXPECT_EQ(run.healthBar->currentHealth, 15);
    EXPECT_EQ(run.missCount, 0) << "taps on letters shouldn't count as missed notes";

    // The coffee makes notes faster for one verse.
    const float usual = run.GetStartSpeed();
    PlayTo(stage, 40);
    EXPECT_NEAR(run.boxSpeed, 1.2f * usual, 0.01f);
    EXPECT_TRUE(stage.Has<EchoFX>());
    PlayTo(stage, 46);
    EXPECT_NEAR(run.boxSpeed, usual, 0.01f);
    EXPECT_FALSE(stage.Has<EchoFX>());
}

TEST_F(LanternShow, MarlLaughsAtAWrongLetter) {
    PlaySong(stage, "wideawake", 30.5);
    const std::string word = TextGameController::ins->currentText;
    TapLetter(word[2]);
    EXPECT_FALSE(AreLettersShown());
    EXPECT_TRUE(stage.Has<Sprite>("haha"));
}

TEST_F(LanternShow, SkippingThePartSkipsItsLettersAndTricks) {
    PlaySong(stage, "wideawake", 5);
    TheRun().SkipTime(50);
    for (int i = 0; i < 60; ++i) {
        stage.Frame();
        ASSERT_FALSE(AreLettersShown() || stage.Has<EchoFX>());
    }
}

TEST_F(LanternShow, LettersAndTricksStayOutOfOtherModes) {
    PlaySong(stage, "wideawake", 31, GameMode::PracticeFreePlay);
    EXPECT_FALSE(AreLettersShown());
    EXPECT_TRUE(stage.Has<SpectrumEffects>());
    PlayTo(stage, 38);
    EXPECT_FALSE(stage.Has<EchoFX>());
}

TEST_F(LanternShow, HidesItsSheetAboveATallScreenUntilItComesDown) {
    stage.app.renderer.Resize(540, 1200);
    OpenSong(stage.app, "wideawake", DifficultMode::normal, GameMode::FreePlay);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<Sprite>("sheet"); }));
    stage.Run(0.5);
    const Sprite& sheet = *stage.Find<Sprite>("sheet");
    const float top = TheRun().mapCamera->WorldView().max.y;
    EXPECT_GT(sheet.WorldBounds().min.y, top);
    stage.Run(2);
    EXPECT_LT(sheet.WorldBounds().max.y, top);
}

// The pier keeps the last colour of the film's colour track, so that colour must be transparent. A newly recorded track
// ends with the dark colour at the end of the film, which then has to be replaced by hand.
TEST_F(LanternShow, LeavesThePierAsBrightAsItWas) {
    const auto show = The<Resources>().Find<Template>("stages/lantern_show");
    EXPECT_EQ(show->object->GetBelow<ColorFromVideo>(true)->Colors.back().a, 0);
}

// Buys the song, spells the word wrong, then right, and gets the achievement. With SCREENS=/tmp/screens it saves
// screenshots, in English or in the language of SCREENS_LANGUAGE ("de").
TEST_F(LanternShow, IsBoughtMisspelledAndSolved) {
    const char* folder = std::getenv("SCREENS");
    const char* language = std::getenv("SCREENS_LANGUAGE");
    if (language)
        Language::SetCurrent(int(std::ranges::find(GameConfig::LANGUAGES_CODE, std::string_view(language)) -
                                 GameConfig::LANGUAGES_CODE.begin()));
    const auto see = [&](const char* what) {
        if (folder) stage.SavePicture(Format("{}/walk {} {}.png", folder, language ? language : "en", what));
    };
    PlayerDataStore::IsLoginBonusPopupShown = true;
    PlayerDataStore::SetPlayGameCount(5);
    PlayerDataStore::SetCoins(250);
    stage.Load("scenes/ModeSelect5");
    stage.Run(1);
    stage.Tap("free play");
    stage.Run(1);
    ListView& list = *stage.Find<ListView>("list");
    SongUI* row = nullptr;
    for (int i = 0; !row || row->song->id != "wideawake"; ++i) {
        list.JumpTo(i);
        stage.Frame();
        row = list.CellAt(i)->object->Get<SongUI>();
    }
    stage.Run(0.3);
    see("1 shop");
    row->OnClickUnlockByCoin();
    stage.Run(0.6);
    stage.Tap("button 1"); // confirms the high price

    for (const bool isRight : {false, true}) {
        ASSERT_TRUE(stage.RunUntil(
            [&] { return stage.app.scenes.ActiveName() == "Game" && GameController::THIS->isPlaying(); }));
        if (!isRight) EXPECT_EQ(PlayerDataStore::GetCoins(), 50);
        PlayTo(stage, 15);
        see(isRight ? "5 again" : "2 show");
        PlayTo(stage, 30.5);
        see(isRight ? "6 letters" : "3 letters");
        const std::string word = TextGameController::ins->currentText;
        if (isRight)
            for (const char letter : word) TapLetter(letter);
        else TapLetter(word[3]);
        stage.Run(0.4);
        see(isRight ? "7 solved" : "4 wrong");
        PlayTo(stage, 42);
        see(isRight ? "8 coffee" : "4 coffee");
        SimulatedPlayer player(stage.app.input);
        ASSERT_TRUE(stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return stage.app.scenes.ActiveName() == "GameResult";
            },
            120));
        stage.Run(1.5);
        see(isRight ? "9 card" : "4 card");
        stage.Run(1.5);
        see(isRight ? "9 result" : "4 result");
        EXPECT_EQ(StorageRegistry::Instance().GetAchievementStorage().IsCollected("another-cup"), isRight);
        while (stage.Has<Button>("dialog/take")) {
            stage.Tap("dialog/take");
            stage.Run(1);
        }
        if (!isRight) stage.Tap("again");
    }
}

}
