#include "game/modes/duel/two_zorbel_health_bar.h"
#include "game/progression/record/data_transaction.h"
#include "tests/game/modes/duel/bare_duel.h"
#include <gtest/gtest.h>

namespace turnsong {

// A duel of two players on a bare stage. GoTo() runs until notes with this start time are on their lines.
struct Duel : SongRun {
    explicit Duel(std::vector<ChartNote> notes) : SongRun({.notes = std::move(notes), .addMode = AddDuel}) {
        level->gameMode = GameMode::TwoZorbel;
        GameConfig::ENABLE_BANNER_IN_TWO_ZORBEL = 0;
    }
    TwoZorbelGameController& Run() { return static_cast<TwoZorbelGameController&>(*game); }
    DuelPlayerScore& First() { return Run().scoreBoard->firstPlayer; }
    DuelPlayerScore& Second() { return Run().scoreBoard->secondPlayer; }

    void GoTo(double note) { RunTo(note + game->GetBoxTimeOffset()); }
    void Touch(int finger, int lane, float height) {
        app.input.Press(finger, game->mainCamera->ToScreen({game->defaulBoxPos[lane]->WorldPosition().x, height}));
        Frames(1);
    }
    void LetGo(int finger) {
        app.input.Release(finger);
        Frames(2);
    }
};

TEST(Duel, GivesEachPlayerHalfOfTheScreen) {
    Duel duel({{3, 0}, {3, 0, 0, false}});
    duel.GoTo(3);
    EXPECT_FLOAT_EQ(duel.game->lines[0].height, -4.2f);
    EXPECT_FLOAT_EQ(duel.game->lines[1].height, 4.2f);
    EXPECT_FLOAT_EQ(duel.game->boxSpeed, 5) << "slower than in a song for one player";
    duel.Touch(1, 0, 0);
    EXPECT_EQ(duel.Second().perfectCount, 1) << "the middle belongs to the upper player";
    EXPECT_EQ(duel.First().TotalNote(), 0);
    duel.Touch(2, 0, -0.1f);
    EXPECT_EQ(duel.First().perfectCount, 1);
}

TEST(Duel, MovesEachPlayersReceptorsInFromTheirOwnEdge) {
    Duel duel({{3, 0}});
    const auto height = [&](int row) { return duel.game->rows[std::size_t(row)].area->WorldPosition().y; };
    while (!duel.game->isPlaying()) duel.Frames(1);
    for (int i = 0; i < 40; ++i) {
        EXPECT_LE(height(0), -4.2f);
        EXPECT_GE(height(1), 4.2f);
        duel.Frames(1);
    }
    EXPECT_FLOAT_EQ(height(1), 4.2f);
}

TEST(Duel, LeavesRoomForABannerWhereThereIsOne) {
    Duel duel({{3, 0}});
    GameConfig::ENABLE_BANNER_IN_TWO_ZORBEL = 1;
    duel.GoTo(3);
    EXPECT_FLOAT_EQ(duel.game->lines[0].height, -3.8f);
    EXPECT_FLOAT_EQ(duel.game->lines[1].height, 3.8f);
}

TEST(Duel, LetsTheUpperPlayerSingTheSongsOwnSinger) {
    Duel duel({{3, 0}, {3, 1, 0, false}});
    duel.level->isSelectPlayer1 = false;
    duel.GoTo(3);
    duel.Touch(1, 0, 2);
    EXPECT_EQ(duel.First().perfectCount, 1);
    EXPECT_EQ(duel.First().shortName, "P2");
    EXPECT_EQ(duel.Second().shortName, "P1");
}

TEST(Duel, ExcusesWrongPressesOnlyOfThePlayerWhoHoldsANote) {
    Duel duel({{3, 0, 2}, {3.5f, 3, 0, false}});
    duel.GoTo(3);
    duel.Touch(1, 0, -2);
    duel.Touch(2, 2, 2);
    EXPECT_EQ(duel.Second().missCount, 1);
    EXPECT_EQ(duel.First().missCount, 0);
    duel.LetGo(2);
    duel.Touch(2, 3, -2);
    EXPECT_EQ(duel.First().missCount, 0) << "a player who holds a note may touch other lanes";
}

TEST(Duel, CountsAWholeHoldAndOneThatWasLetGoAtOnce) {
    const float fourHeights = 6.4f / 5;
    Duel duel({{3, 0, fourHeights}, {3, 0, fourHeights, false}, {6, 0}});
    duel.GoTo(3);
    duel.Touch(1, 0, -2);
    duel.Touch(2, 0, 2);
    duel.LetGo(2);
    duel.GoTo(5);
    EXPECT_FLOAT_EQ(duel.First().scoreRatio, 0.89f);
    EXPECT_EQ(duel.First().Score(), std::lround(0.89f * 4 * 4));
    EXPECT_EQ(duel.Second().Score(), std::lround(1.11f * 4));
}

TEST(Duel, CanBePlayedByBothOnOneKeyboard) {
    Duel duel({{3, 0}, {3, 3, 0, false}});
    duel.GoTo(3);
    duel.app.input.PressKey(Key::Lane1);
    duel.app.input.PressKey(Key::Lane8);
    duel.Frames(1);
    EXPECT_EQ(duel.First().perfectCount, 1);
    EXPECT_EQ(duel.Second().perfectCount, 1);
}

TEST(Duel, ShowsAnotherFaceOnlyForAPlayerWhoIsFarBehind) {
    Duel duel({{3, 0}, {3, 0, 0, false}});
    MapData& stage = *duel.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    for (auto* singer : {&stage.myPlayer, &stage.opPlayer}) {
        *singer = stage.object->AddNew("singer")->Add<Character>();
        for (auto* face : {&(*singer)->icon, &(*singer)->iconDie, &(*singer)->iconFull})
            *face = std::make_shared<Picture>();
    }
    auto* bar = duel.app.game.root.AddNew("bar")->Add<TwoZorbelHealthBar>();
    for (auto* text :
         {&bar->txtPlayerHealth, &bar->txtOpponentHealth, &bar->txtPlayerScoreRatio, &bar->txtOpponentScoreRatio})
        *text = bar->object->AddNew("text")->Add<Label>();
    duel.game->healthBar = bar;
    duel.GoTo(3);
    EXPECT_EQ(bar->txtPlayerHealth->text, "0") << "a bar can do without faces";

    bar->myIcon = bar->object->AddNew("face")->Add<Image>();
    bar->opIcon = bar->object->AddNew("face")->Add<Image>();
    duel.Touch(1, 0, -2);
    EXPECT_EQ(bar->myIcon->picture, stage.myPlayer->icon);
    EXPECT_EQ(bar->opIcon->picture, stage.opPlayer->iconDie);
}

TEST(Duel, IsFairIfASongIsOnlyAPartOfItsMusic) {
    // An end before the start doesn't count, so the song is played to the end of its music.
    for (const auto& [end, ratio] : {std::pair(5.0f, 1.0f), {1.0f, 0.5f}}) {
        Duel duel({{1, 0}, {3, 0}, {3, 0, 0, false}, {9, 0}, {9, 1}});
        duel.TheSong()->startTime = 2;
        duel.TheSong()->endTime = end;
        duel.GoTo(3);
        EXPECT_FLOAT_EQ(duel.First().scoreRatio, ratio) << end;
    }
}

TEST(Duel, IsDrawnWhenNobodyTouchesAnything) {
    Duel duel({{3, 0}, {3, 0, 0, false}});
    duel.GoTo(7);
    duel.game->EndSong();
    EXPECT_EQ(duel.Run().scoreBoard->Result(), DuelResult::Draw);
    EXPECT_EQ(duel.game->matchRecorder->missCount, 2) << "so it doesn't count as a song without a miss";
}

TEST(Duel, RecordsWhatBothPlayersHaveDone) {
    Duel duel({{3, 0}, {3, 0, 0, false}, {4, 1}, {4, 1, 0, false}});
    duel.GoTo(3);
    duel.Touch(1, 0, -2);
    duel.GoTo(7);
    duel.game->EndSong();
    const MatchRecorder& record = *duel.game->matchRecorder;
    EXPECT_EQ(record.GetGameMode(), GameMode::TwoZorbel);
    EXPECT_EQ(record.perfectCount, 1);
    EXPECT_EQ(record.missCount, 3);
    EXPECT_EQ(DataTransaction::Instance().twoZorbelGamePlay->Result(), DuelResult::FirstPlayerWin);
}

}
