// An evening with the game: from the opening film through a week of the story to a part of a song that was bought.
#include "engine/ui/list_view.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/flow/songs/song_option_popup.h"
#include "game/flow/songs/song_ui.h"
#include "game/gameplay/run/game_controller.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class Evening : public testing::Test {
protected:
    Evening() {
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        PlayerDataStore::SetPlayGameCount(5); // who has had the lesson
    }

    const std::string& Scene() const { return stage.app.scenes.ActiveName(); }
    bool ComesTo(const char* scene, double seconds = 60) {
        return stage.RunUntil([&] { return Scene() == scene; }, seconds);
    }
    void Touch(const char* part) {
        stage.Tap(part);
        stage.Run(1);
    }
    void PlayToResult() {
        ASSERT_TRUE(ComesTo("Game"));
        songBegin = -1;
        ASSERT_TRUE(stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                if (const auto& run = GameController::THIS; run && run->hasStarted) {
                    if (songBegin <= 0) songBegin = run->clock.time;
                    songEnd = run->clock.time;
                }
                return Scene() == "GameResult";
            },
            200));
        stage.Run(4);
        while (stage.Has<Button>("dialog/take")) Touch("dialog/take"); // what was won
    }
    SongUI& RowOf(const std::string& song) {
        ListView& list = *stage.Find<ListView>("list");
        for (int i = 0;; ++i) {
            list.JumpTo(i);
            stage.Frame();
            SongUI* row = list.CellAt(i)->object->Get<SongUI>();
            if (row && row->song->id == song) return *row;
        }
    }

    Stage stage;
    SimulatedPlayer player{stage.app.input, 0.02f};
    float songBegin = -1, songEnd = -1; // seconds of the song that were played
};

TEST_F(Evening, LeadsFromTheStoryToAPartOfASongThatWasBought) {
    stage.Load("scenes/ModeSelect5");
    stage.Run(1);
    Touch("story");
    EXPECT_EQ(stage.Find<Label>("week")->text, "Volute");
    Touch("open"); // the first week is a single song
    PlayToResult();
    Touch("next");
    stage.Run(5);
    Touch("on"); // of the panel that tells what was opened
    ASSERT_TRUE(ComesTo("Game"));

    stage.Load("scenes/ModeSelect5"); // enough for tonight
    stage.Run(1);
    EXPECT_EQ(stage.Find<Label>("week")->text, "Marl");
    EXPECT_TRUE(stage.Has<Button>("open"));
    Touch("back");
    Touch("free play");

    PlayerDataStore::SetCoins(500);
    RowOf("tutorial").toggleLikeSong();
    const auto& songs = TheLevel().listSong;
    const auto priced = std::ranges::find(songs, SongUnlockType::BY_COIN, &Song::unlockType);
    ASSERT_NE(priced, songs.end());
    const std::string bought = (*priced)->id;
    RowOf(bought).OnClickUnlockByCoin();
    ASSERT_TRUE(ComesTo("Game"));
    EXPECT_EQ(PlayerDataStore::GetCoins(), 500 - (*priced)->GetCoinPrice());

    stage.Load("scenes/ModeSelect5");
    stage.Run(1);
    RowOf(bought).OnClickCustomSongOptionPopup();
    SongOptionPopup::ins->startTime->Set("10");
    SongOptionPopup::ins->endTime->Set("20");
    SongOptionPopup::ins->Play();
    const int row = stage.Find<ListView>("list")->FirstVisible();
    PlayToResult();
    EXPECT_NEAR(songBegin, 10, 4) << "and notes have a way to come";
    EXPECT_NEAR(songEnd, 20, 0.5);
    Touch("home");
    ASSERT_TRUE(ComesTo("ModeSelect5"));
    stage.Run(1);
    EXPECT_EQ(stage.Find<ListView>("list")->FirstVisible(), row > 0 ? row + 1 : 0);
}

}
