// Duels of two players on one screen: from the hub to a result, and back.
#include "engine/ui/controls.h"
#include "engine/ui/scroll.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/modes/duel/two_zorbel_game_controller.h"
#include "game/modes/duel/two_zorbel_song_ui.h"
#include "game/modes/duel/upper_side.h"
#include "game/start/start.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>

namespace turnsong {

// The score of one side if every note is hit perfectly and held to its end.
static int BestScore(const Notes& notes, bool isPlayer, float ratio, float speed) {
    DuelPlayerScore player;
    player.scoreRatio = ratio;
    for (const auto& note : notes) {
        if (note->isSkip || note->mustHitSection != isPlayer) continue;
        const int each = player.RegisterHit(BonusState::PERFECT);
        const float height = note->length * speed;
        if (height >= NotePlace::longHeight) player.RegisterHold(each, SegmentsOf(height) - 1);
    }
    return player.Score();
}

TEST(Duels, AreFairInEverySong) {
    Stage stage("");
    StartGame(stage.app);
    constexpr float longestWait = 10; // seconds for which one of the players may have nothing to sing
    for (const SongPtr& song : TheLevel().listSong) {
        for (const char* difficulty : {"", "-easy", "-hard"}) {
            const std::string chart = song->id + difficulty;
            LevelData level;
            ASSERT_TRUE(level.Init(chart)) << chart;
            const float speed = GameConfig::TWO_ZORBEL_DEFAULT_BOX_SPEED + level.offsetSpeed;
            const DuelNoteStats stats(level.boxes, speed, false);
            const int first = BestScore(level.boxes, true, stats.PlayerScoreRatio(), speed);
            const int second = BestScore(level.boxes, false, stats.OpponentScoreRatio(), speed);
            EXPECT_NEAR(float(first) / float(second), 1, 0.04f) << chart;
            for (const bool isPlayer : {true, false}) {
                float free = 0;
                for (const auto& note : level.boxes) {
                    if (note->mustHitSection != isPlayer) continue;
                    if (free > 0) EXPECT_LE(note->start_time - free, longestWait) << chart << " at " << free;
                    free = std::max(free, note->end_time());
                }
            }
        }
    }
}

// Faces are above the score in the middle of the screen, or beside the lanes in a wide window.
TEST(Duels, ReceptorsHideNoFaceInAnyWindow) {
    for (const auto& [width, height] : {std::pair(540, 960), {960, 800}, {1600, 900}}) {
        Stage stage("", {.width = width, .height = height});
        StartGame(stage.app);
        OpenSong(stage.app, "fiveminutes", DifficultMode::normal, GameMode::TwoZorbel); // a song with a tall singer
        ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 60));
        stage.Run(5);
        const GameController& duel = TheRun();
        const float lastLane = duel.defaulBoxPos.back()->WorldPosition().x, row = duel.rows[1].area->WorldPosition().y;
        for (const Ref<Character>& singer : {duel.mapData->opPlayer, duel.mapData->myPlayer}) {
            const Vec3 face = (singer->GetCenterPosition() + singer->GetTopPosition()) * 0.5f;
            const Vec3 seen = duel.mainCamera->ToWorld(duel.mapCamera->ToScreen(face)); // as the lanes' camera sees it
            EXPECT_TRUE(std::abs(seen.x) > lastLane || seen.y < row)
                << singer->object->name << " at " << seen.x << ", " << seen.y << " in " << width << " x " << height;
        }
        duel.musicController->currentSong->endTime = 1;
        stage.Run(1);
        const float middle = duel.background->WorldPosition().x;
        EXPECT_LT(std::abs(duel.mapData->opPlayer->GetCenterPosition().x - middle), 2)
            << "after the song the singers talk in the middle";
    }
}

TEST(Duels, SingersMoveBesideTheLanesWhenTheWindowBecomesWide) {
    Stage stage("", {.width = 1600, .height = 900});
    StartGame(stage.app);
    OpenSong(stage.app, "fiveminutes", DifficultMode::normal, GameMode::TwoZorbel);
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 60));
    stage.Run(5);
    const auto placeOfSinger = [] { return TheRun().mapData->opPlayer->object->position.x; };
    const float aside = placeOfSinger();
    TheRun().FocusCharacter(TheRun().mapData->myPlayer.Get());
    stage.Run(0.1);
    stage.app.renderer.Resize(540, 960);
    stage.Run(1);
    EXPECT_GT(placeOfSinger(), aside + 1) << "beside the lanes the singer would be outside of a narrow window";
    TheRun().PauseGame();
    stage.app.renderer.Resize(1600, 900);
    stage.Run(0.1);
    EXPECT_EQ(placeOfSinger(), aside) << "also while the song is paused";
}

struct Friends : Stage {
    Friends() : Stage("") {
        StartGame(app);
        TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, GameConfig::TWO_ZORBEL_MODE_UNLOCK_WEEK, true);
        OpenHub(*this);
        Find<ScrollView>("lower edge/ways")->SetPosition({0, 1});
        Run(0.3);
        Touch("others/duel");
    }
    void Touch(const char* part) {
        Tap(part);
        Run(0.3);
    }
};

TEST(Duels, BeginOnceThePlayersHaveChosenTheirSingers) {
    Friends friends;
    TwoZorbelSongUI& row = *friends.Find<TwoZorbelSongUI>();
    PlayerDataStore::SetHighScoreIfHigher(GameMode::TwoZorbel, row.song->id, 5);
    row.SetInfo("1", row.song);
    EXPECT_FALSE(friends.Has<HighScore>()) << "duels have no high scores, even if an old version saved one";
    friends.Touch("open/play");
    EXPECT_TRUE(friends.Has<RectArea>("own/sung below"));
    friends.Touch("singers/opponent");
    EXPECT_FALSE(TheLevel().isSelectPlayer1);
    friends.Touch("chance");
    friends.Touch("dialog/start");
    friends.Touch("chance");
    EXPECT_EQ(friends.app.scenes.ActiveName(), "ModeSelect5") << "the random choice isn't finished yet";
    friends.Run(3.5);
    const bool chosen = TheLevel().isSelectPlayer1;
    friends.Touch("dialog/start");
    ASSERT_TRUE(friends.RunUntil([&] { return friends.app.scenes.ActiveName() == "GameTwoZorbel"; }, 10));
    EXPECT_EQ(TheLevel().isSelectPlayer1, chosen);
    EXPECT_EQ(TheLevel().gameMode, GameMode::TwoZorbel);
}

TEST(Duels, TheResultLeadsToARematchAndToTheHub) {
    Friends friends;
    const int coins = PlayerDataStore::GetCoins();
    TheLevel().isSelectPlayer1 = false;
    OpenSong(friends.app, "slowboat", DifficultMode::normal, GameMode::TwoZorbel);
    friends.Frame();
    PlayTo(friends, 92);
    const auto board = static_cast<TwoZorbelGameController&>(TheRun()).scoreBoard;
    EXPECT_EQ(board->firstPlayer.missCount + board->secondPlayer.missCount, 0);
    EXPECT_NEAR(board->FirstShare(), 0.5f, 0.02f) << "both play without a miss";
    ASSERT_TRUE(friends.RunUntil([&] { return friends.app.scenes.ActiveName() == "TwoZorbelGameResult"; }, 30));
    friends.Run(3);
    EXPECT_EQ(friends.Find<Label>("first/who")->text, "P1") << "P1 is the lower player, whichever singer they had";
    const std::string forAchievements = friends.Find<Label>("for achievements/amount")->text;
    if (const char* pictures = std::getenv("SCREENS")) friends.SavePicture(std::string(pictures) + "/duel paid.png");
    EXPECT_EQ("+" + std::to_string(PlayerDataStore::GetCoins() - coins), forAchievements)
        << "the duel itself pays no coins";
    friends.Touch("again");
    ASSERT_TRUE(friends.RunUntil([&] { return friends.app.scenes.ActiveName() == "GameTwoZorbel"; }, 10));
    friends.RunUntil([&] { return TheRun().isPlaying(); }, 20);
    friends.Touch("hud/pause");
    friends.Touch("dialog/home");
    ASSERT_TRUE(friends.RunUntil([&] { return friends.app.scenes.ActiveName() == "ModeSelect5"; }, 10));
    friends.Run(1);
    EXPECT_TRUE(friends.Has<TwoZorbelSongUI>());
}

TEST(Duels, ALockedSongCanBePlayedAgainForAnAdvert) {
    Stage stage("");
    StartGame(stage.app);
    GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
    stage.app.ads.kinds = {AdKind::Rewarded};
    TheLevel().StartGame(GameMode::TwoZorbel, "slowboat", false);
    TheLevel().GetCurrentSong()->unlock = false;
    TheLevel().GetCurrentSong()->unlockType = SongUnlockType::ALL;
    stage.Load("scenes/TwoZorbelGameResult");
    stage.Run(3);
    stage.Tap("ad for again");
    stage.Run(0.5);
    for (const AdEvent event : {AdEvent::Earned, AdEvent::Closed}) stage.app.ads.SendEvent(event);
    EXPECT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "GameTwoZorbel"; }, 60));
    EXPECT_EQ(PlayerDataStore::GetSongAdsWatched(GameMode::TwoZorbel, "slowboat"), 1);
    EXPECT_EQ(std::ranges::count(stage.app.analytics.events, "FreePlay:WatchAds:slowboat", &Analytics::Event::name), 1);
}

TEST(Duels, ReceptorsShowTheKeysOfBothPlayersEvenIfTheStageReplacesThem) {
    Friends friends;
    OpenSong(friends.app, "slowboat", DifficultMode::normal, GameMode::TwoZorbel);
    friends.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 20);
    TheRun().ChangeTapArea(*friends.app.resources.Find<Template>("notes/reef/TapArea"));
    for (const ReceptorRow& row : TheRun().rows) EXPECT_EQ(row.area->GetAllBelow<Label>().size(), 4);
}

TEST(Duels, TheUpperDisplayIsUprightForPlayersAtAKeyboard) {
    Friends friends;
    OpenSong(friends.app, "slowboat", DifficultMode::normal, GameMode::TwoZorbel);
    friends.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 20);
    const Object& his = *friends.Find<UpperSide>()->object;
    const float middle = his.WorldPosition().y;
    const auto isAbove = [&] { return his.Child("points")->WorldPosition().y > middle; };
    EXPECT_EQ(his.rotation.z, 180);
    EXPECT_TRUE(isAbove());
    friends.app.input.PressKey(Key::Lane6);
    friends.Frame();
    friends.app.input.ReleaseKey(Key::Lane6);
    friends.Run(0.1);
    EXPECT_EQ(his.rotation.z, 0) << "at a keyboard both players sit on the same side";
    EXPECT_TRUE(isAbove());
    if (const char* pictures = std::getenv("SCREENS"))
        friends.SavePicture(std::string(pictures) + "/duel with keys.png");
    friends.Touch("hud/pause");
    friends.Touch("dialog/resume");
    ASSERT_TRUE(friends.RunUntil([&] { return friends.Has<Image>("ready/for the upper player"); }, 5));
    EXPECT_EQ(friends.Find<Image>("ready/for the upper player")->object->rotation.z, 0);
    if (const char* pictures = std::getenv("SCREENS"))
        friends.SavePicture(std::string(pictures) + "/duel count-down with keys.png");
    friends.Tap({0.3f, 0.8f});
    friends.Run(0.1);
    EXPECT_EQ(his.rotation.z, 180);
    EXPECT_TRUE(isAbove());
}

}
