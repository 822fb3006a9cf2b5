#include "engine/base/register.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

// A minimal mode without lanes: once a second, a finger has to be on the screen, no matter where.
class Humming : public GameController {
public:
    std::string result;
    int beats = 0;

    void GoToResultScreen(GameResultType how) override { result = how == GameResultType::WIN ? "won" : "lost"; }

protected:
    bool HasLanes() const override { return false; }
    void MoveNotes(float) override {
        for (; beats + 1 < clock.time; ++beats) {
            if (The<Input>().touches.empty()) ApplyMissPenalty(0, 10, "");
            else PlayBoxTouchedEffectTextByState(BonusState::GOOD);
        }
    }

    FIELDS(Humming, GameController)
};
REGISTER(Humming)

TEST(AMode, CanDoWithoutLanes) {
    SongRun run({.notes = {{1, 0}, {2, 1}, {3, 2, 1}}, .seconds = 20, .addMode = [](Object& scene) -> GameController* {
                     scene.Add<PreGameOverController>();
                     return scene.Add<Humming>();
                 }});
    Humming& mode = static_cast<Humming&>(*run.game);
    const auto seconds = [&](float count) { run.Frames(int(count * 60)); };
    mode.gDefaultTapArea = mode.boxSquareTemplate = mode.boxSquareLongTemplate = nullptr;
    mode.defaulBoxPos.clear();

    run.app.input.Press(0, {100, 100});
    run.RunTo(3.5);
    EXPECT_EQ(mode[BonusState::GOOD], 3);
    EXPECT_TRUE(mode.boxes.empty());

    run.app.input.Release(0);
    PreGameOverController::ins->gameOverReason = GameOverReason::WRONG_NOTE;
    for (int i = 0; i < 600 && mode.isPlaying(); ++i) run.Frames(1);
    ASSERT_EQ(mode.gameState, GameState::GAME_OVER);
    seconds(6);
    EXPECT_EQ(mode.result, "lost") << "there is no panel that could offer a revival";

    const double lostAt = mode.clock.time;
    run.app.input.Press(0, {100, 100});
    mode.Revival(false);
    seconds(5);
    EXPECT_TRUE(mode.isPlaying());
    EXPECT_GT(mode.clock.time, lostAt - GameConfig::TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
    run.RunTo(19.9);
    seconds(2);
    EXPECT_EQ(mode.result, "won");
    EXPECT_EQ(mode.healthBar->Share(), 1);
}

}
