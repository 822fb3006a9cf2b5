// Dinner, as a player has it: a song, its food, a loss, a revival, and the record.
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/hud/replay_game.h"
#include "game/modes/food/food_game_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class Dinner : public testing::Test {
protected:
    Dinner() {
        StartGame(stage.app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        TheLevel().gameDifficultMode = DifficultMode::hell;
        SitDown();
    }

    void SitDown() {
        TheLevel().gameMode = GameMode::Food;
        stage.Load("scenes/GameFood");
        stage.Run(3);
    }
    FoodGameController& Game() { return static_cast<FoodGameController&>(TheRun()); }
    bool Sing(double seconds = 60) {
        return stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return !Game().currentDisk;
            },
            seconds);
    }

    Stage stage;
    SimulatedPlayer player{stage.app.input};
};

TEST_F(Dinner, EachDishIsASongAndThenAFood) {
    EXPECT_EQ(Game().healthBar->currentHealth, 15);
    EXPECT_EQ(Game().healthBar->MAX_HEALTH, 100);
    stage.Tap("first");
    stage.Tap("second");
    EXPECT_TRUE(Game().disks[1]->CanOpen()) << "one song at a time";
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_EQ(TheLevel().gameDifficultMode, DifficultMode::easy);
    const Song& part = *Game().musicController->currentSong;
    EXPECT_GE(part.endTime - part.startTime, 15);
    ASSERT_TRUE(Sing());
    EXPECT_GT(Game().perfectCount, 5);
    EXPECT_EQ(Game().healthBar->currentHealth, 15) << "hits give no health";
    EXPECT_TRUE(Game().disks[0]->HasFood());
    EXPECT_EQ(Game().disks[0]->health, 4);

    stage.Tap("second");
    stage.Tap("first"); // is eaten while the next song comes, or after it
    stage.Run(2);
    if (Game().disks[0]->HasFood()) {
        ASSERT_TRUE(Sing());
        stage.Tap("first");
        stage.Run(2);
    }
    EXPECT_TRUE(Game().disks[0]->CanOpen());
    EXPECT_EQ(DataTransaction::Instance().totalDisk, 1);
    ASSERT_TRUE(Game().isPlaying() ? Sing() : true);
    EXPECT_EQ(stage.Find<Label>("eaten/count")->text, "1");
    EXPECT_GE(PlayerDataStore::GetHighScore(GameMode::Food, "disk"), 1);
}

TEST_F(Dinner, AStageCanServeItsOwnFood) {
    const auto& songs = TheLevel().listSong;
    Game().DebugNextGame(int(std::ranges::find(songs, "wideawake", &Song::id) - songs.begin()));
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    EXPECT_EQ(Game().currentDisk->food->name, "foods/coffee");
}

TEST_F(Dinner, WhoRunsOutOfBreathIsRevivedOrSeesHisRecord) {
    PlayerDataStore::SetHighScoreIfHigher(GameMode::Food, "disk", 5);
    const int coins = PlayerDataStore::GetCoins();
    stage.Tap("third");
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    Game().healthBar->Decrease(999);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<ReplayGame>(); }));
    Game().Revival(true);
    EXPECT_EQ(Game().healthBar->currentHealth, 15);
    ASSERT_TRUE(stage.RunUntil([&] { return Game().isPlaying(); }));
    Game().healthBar->Decrease(999);
    stage.Run(4);
    Game().gameOver();
    ASSERT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "GameResultFood"; }));
    stage.Run(4);
    EXPECT_NE(stage.Find<Label>("lines")->text.find("Dishes: 0 - <color=#FBEF73>Best: 5"), std::string::npos);
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins);
    EXPECT_EQ(TheLevel().gameDifficultMode, DifficultMode::hell) << "as it was before dinner";
}

TEST(ClosestFood, IsTheFirstOfThoseMostLikeTheSinger) {
    std::vector<std::shared_ptr<Food>> foods;
    for (const Color color : {Color(0, 0, 1), Color(1, 0, 0), Color(1, 0, 0)}) {
        foods.push_back(std::make_shared<Food>());
        foods.back()->color = color;
    }
    EXPECT_EQ(FoodGameController::ClosestFood(foods, Color(0.9f, 0.2f, 0)), foods[1]);
}

}
