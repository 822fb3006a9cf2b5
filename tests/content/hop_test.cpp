// The hopping mode, in which the player steers a flame from platform to platform: from the hub through songs that are
// won, restarted and lost.
#include "engine/ui/list_view.h"
#include "engine/video/video.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/skill_container_controller.h"
#include "game/flow/songs/song_ui.h"
#include "game/gameplay/cues/animation_tool.h"
#include "game/gameplay/music/music_triggers.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/modes/hop/plinkaro_game_controller.h"
#include "game/modes/hop/plinkaro_game_manager.h"
#include "game/modes/hop/plinkaro_game_ui.h"
#include "game/modes/hop/songs_with_stars.h"
#include "game/modes/hop/star.h"
#include "game/modes/hop/youtube_controller.h"
#include "game/progression/achievements/challenge.h"
#include "game/progression/record/data_transaction.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

struct Hopper : Stage {
    explicit Hopper(Options options = {}) : Stage("", options), frameLength(1.0 / options.framesPerSecond) {
        StartGame(app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        PlayerDataStore::SetPlayGameCount(5); // not the first start of the game
    }
    void Open(const char* song) {
        OpenSong(app, song, DifficultMode::normal, GameMode::PlinkaroFreePlay);
        ASSERT_TRUE(RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
    }
    // Steers until `isSo` returns true. Returns false if that takes longer than `seconds`.
    bool Steer(const std::function<bool()>& isSo, double seconds = 200) {
        return RunUntil(
            [&] {
                hand.Step(frameLength);
                return isSo();
            },
            seconds);
    }
    bool SteerTo(double songTime) {
        return Steer([&] { return Run().clock.time >= songTime; });
    }
    void Touch(const char* part) {
        Tap(part);
        Stage::Run(1);
    }
    PlinkaroGameController& Run() const { return static_cast<PlinkaroGameController&>(*GameController::THIS); }
    PlinkaroGameManager& Manager() const { return *PlinkaroGameManager::ins; }
    const Platform& Left() const { return *Manager().levelGenerator->GetSpecificPlatform(0); }
    const Platform& Next() const { return *Manager().levelGenerator->GetSpecificPlatform(1); }
    Vec3 Flame() const { return Manager().player->jumpingPart->WorldPosition(); }

    const double frameLength;
    SimulatedPlayer hand{app.input};
};

// This must hold at any frame rate, from the first landing to the last, and even after a pause.
TEST(TheFlame, LandsInTheFrameInWhichItsNoteIsHeard) {
    for (int framesPerSecond : {30, 144}) {
        Hopper player({.framesPerSecond = framesPerSecond});
        player.Open("slowboat");
        int landings = 0;
        const auto hop = [&](double until) {
            double before = player.Run().SongTime();
            float due = player.Next().timePlay;
            ASSERT_TRUE(player.Steer([&] {
                const double now = player.Run().SongTime();
                if (player.Left().timePlay >= due) {
                    ++landings;
                    EXPECT_LT(before, due);
                    EXPECT_GE(now, due);
                    due = player.Next().timePlay;
                }
                before = now;
                return now >= until;
            }));
        };
        hop(22);
        player.Touch("hud/pause");
        player.Touch("resume");
        ASSERT_TRUE(player.Steer([&] { return player.Run().isPlaying(); }));
        hop(40);
        EXPECT_GT(landings, 40);
        EXPECT_EQ(player.Run().missCount, 0);
    }
}

TEST(TheFlame, HasNoReceptorsOnItsRoadEvenIfTheStageReplacesThem) {
    Hopper player;
    player.Open("slowboat");
    auto* tool = player.Run().mapData->object->Add<AnimationTool>();
    tool->ChangeTapArea(player.app.resources.Find<Template>("notes/reef/TapArea"));
    EXPECT_FALSE(player.Run().rows[0].area);
}

TEST(TheFlame, GoesBackToItsPlatformWhenTheSongIsPaused) {
    Hopper player;
    player.Open("slowboat");
    ASSERT_TRUE(player.Steer([&] { return player.Run().passedNoteCount > 5 && player.Flame().y > 1.5f; }));
    const Ref<Object> left = player.Left().object;
    player.Touch("hud/pause");
    EXPECT_NEAR((player.Flame() - left->WorldPosition()).Length(), 0, 0.01f);
    EXPECT_NEAR(player.Run().musicController->GetCurrentTimePlay(),
                player.Left().timePlay + player.Run().GetBoxTimeOffset(), 0.01f);
    const float place = player.Flame().x;
    player.Touch("resume");
    ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
    player.Stage::Run(0.1);
    EXPECT_NEAR(player.Flame().x, place, 0.01f) << "the flame should stay there until a finger moves";
}

// A player may have paused just because they missed the star.
TEST(TheFlame, CanCatchAMissedStarAfterAPause) {
    Hopper player;
    player.Open("slowboat");
    const auto isOnItsWay = [&](const Ref<Star>& star) {
        return star && star->time > player.Left().timePlay && star->time < player.Next().timePlay;
    };
    const auto& stars = player.Manager().levelGenerator->Stars();
    ASSERT_TRUE(player.Steer([&] { return std::ranges::any_of(stars, isOnItsWay); }));
    const Ref<Star> star = *std::ranges::find_if(stars, isOnItsWay);
    Player& flame = *player.Manager().player;
    player.app.input.Release(9); // the finger that steers
    const auto pass = [&](float place) {
        ASSERT_TRUE(player.RunUntil([&] {
            flame.lateralOffset = place;
            return player.Run().isPlaying() && player.Run().SongTime() > star->time + 0.05;
        }));
    };
    pass(0);
    ASSERT_TRUE(star) << "a missed star should still be there";
    player.Touch("hud/pause");
    player.Touch("resume");
    const float place = star->object->WorldPosition().x;
    ASSERT_TRUE(player.RunUntil([&] {
        flame.lateralOffset = place;
        return player.Manager().starCount == 1;
    }));
}

TEST(TheFlame, FollowsAThumbOnTheRoadOnly) {
    Hopper player;
    player.Open("slowboat");
    player.Stage::Run(0.2);
    player.Press({0.5f, 0.3f});
    player.Stage::Run(0.3);
    EXPECT_NEAR(player.Flame().x, 0, 0.01f);
    player.Drag({0.6f, 0.3f});
    player.Stage::Run(0.3);
    const float aside = player.Flame().x;
    EXPECT_GT(aside, 1);
    player.Drag({1, 0.3f});
    player.Stage::Run(0.5);
    EXPECT_NEAR(player.Flame().x, 5, 0.01f) << "the flame should stay on the road";
    player.Release();
    player.Stage::Run(0.2);
    EXPECT_NEAR(player.Flame().x, 5, 0.01f);
    player.app.input.PressKey(Key::Lane1);
    player.Stage::Run(0.2);
    EXPECT_NEAR(player.Flame().x, 5, 0.01f) << "lane keys should do nothing here";
}

TEST(TheFlame, IsJudgedByWhereItLands) {
    Hopper player;
    player.Open("slowboat");
    PlinkaroGameController& run = player.Run();
    const std::pair<float, BonusState> landings[] = {
        {0.6f, BonusState::PERFECT}, {0.8f, BonusState::GOOD}, {1.2f, BonusState::COOL}, {1.2001f, BonusState::BAD}};
    for (const auto& [distance, state] : landings) {
        const int before = run[state];
        player.Manager().AddScore(distance, player.Left());
        EXPECT_EQ(run[state], before + 1) << distance;
    }
    run.combo = 10;
    run.score = 0;
    player.Manager().AddScore(0.3f, player.Left());
    EXPECT_EQ(run.score, 12);
    EXPECT_EQ(run.combo, 11);
}

TEST(TheFlame, CanBeSteeredThroughTheFastestSong) {
    Hopper player;
    player.Open("nightshift");
    ASSERT_TRUE(player.SteerTo(60));
    const PlinkaroGameController& run = player.Run();
    EXPECT_LT(run.missCount, run.passedPlayerNoteCount / 20);
}

// If the player has chosen the opponent's part, the platforms follow the opponent's notes.
TEST(Hopping, GoesByTheNotesOfTheChosenSide) {
    std::vector<float> begins;
    for (const bool isSwapped : {false, true}) {
        Hopper player;
        TheLevel().isSwapCharacter = isSwapped;
        player.Open("quarter");
        begins.push_back(player.Next().timePlay);
        EXPECT_EQ(player.Run().mapData->IsSwapped(), isSwapped);
        ASSERT_TRUE(player.SteerTo(25));
        EXPECT_GT(player.Run().combo, 10);
        TheLevel().isSwapCharacter = false;
    }
    EXPECT_NE(begins[0], begins[1]);
}

// A boost against wrong touches, taken in another mode, must not help.
TEST(Hopping, IsLostWithoutSteering) {
    for (const GameMode mode : {GameMode::PlinkaroFreePlay, GameMode::Challenge}) {
        Hopper player;
        const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
        const ChallengePtr any = road->StartChallenge();
        PlayingChallenge::Instance().Set(any, any->challengeAchievements.front());
        TheLevel().gameModeChallenge = GameMode::PlinkaroFreePlay;
        BoostState::isGhostTapActive = true;
        OpenSong(player.app, "slowboat", DifficultMode::normal, mode);
        ASSERT_TRUE(player.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
        EXPECT_TRUE(BoostState::isGhostTapActive) << "the boost should be kept for a mode with lanes";
        EXPECT_TRUE(player.RunUntil([&] { return !player.Run().isPlaying(); }, 60)) << NameOf(mode);
        EXPECT_GT(player.Run().missCount, 0);
        EXPECT_LT(player.Run().SongTime(), 60) << "well before the end of the song";
    }
}

// More than half of this song's platforms are in the middle of the road.
TEST(Hopping, IsLostWithoutSteeringEvenWithTwiceTheHealth) {
    for (const bool hasThumb : {false, true}) {
        Hopper player({.framesPerSecond = 12});
        BoostState::isHealthBoostActive = true;
        player.Open("quarter");
        if (hasThumb) player.Press({0.5f, 0.3f}); // the thumb rests in the middle
        EXPECT_TRUE(player.RunUntil([&] { return !player.Run().isPlaying(); }, 200));
        EXPECT_TRUE(player.Run().healthBar->IsDead()) << hasThumb;
    }
}

TEST(Hopping, BeginsAtTheStartTimeOfItsSongEachTime) {
    Hopper player;
    TheLevel().GetSong("slowboat")->startTime = 12;
    OpenSong(player.app, "slowboat", DifficultMode::normal, GameMode::PlinkaroFreePlay);
    ASSERT_TRUE(player.RunUntil([&] { return player.Has<Image>("count-down/ready"); }));
    const auto begins = [&](const char* way) {
        player.Touch("hud/pause");
        player.Touch(way);
        ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
        EXPECT_NEAR(player.Run().clock.time, 12, 2) << way;
    };
    begins("resume"); // from a pause before the first hop
    begins("again");
}

TEST(Hopping, RepeatsTheEventsOfTheStageAfterARestart) {
    Hopper player;
    player.Open("slowboat");
    int moves = 0;
    Vesk::EventHandler::ins->onMusicEvent.Add(ForEver(), [&](const Vesk::NoteEventItem&) { ++moves; });
    ASSERT_TRUE(player.SteerTo(35));
    const int first = std::exchange(moves, 0);
    EXPECT_GT(first, 5);
    player.Touch("hud/pause");
    player.Touch("again");
    ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
    ASSERT_TRUE(player.SteerTo(35));
    EXPECT_EQ(moves, first);
}

TEST(Hopping, ResetsSkillsAndProgressOnARestart) {
    Hopper player;
    player.Open("slowboat");
    ASSERT_TRUE(player.SteerTo(15));
    player.Find<SkillItemController>()->OnClick();
    player.Touch("hud/pause");
    player.Touch("again");
    EXPECT_EQ(player.Find<PlinkaroGameUI>()->progressStar->sizeDelta.x, 0);
    HealthBar& health = *player.Run().healthBar;
    health.SetPlayerHealth(5);
    player.Find<SkillItemController>()->OnClick();
    EXPECT_GT(health.currentHealth, 5);
}

TEST(Hopping, RestartsOnTheFirstStageOfASongWithSeveralStages) {
    Hopper player;
    player.Open("flipside");
    const auto isOnThePier = [&] { return player.Has<MapData>("flipside on the pier(Clone)"); };
    EXPECT_TRUE(isOnThePier());
    ASSERT_TRUE(player.SteerTo(35));
    EXPECT_FALSE(isOnThePier());
    player.Touch("hud/pause");
    player.Touch("again");
    ASSERT_TRUE(player.RunUntil([&] { return GameController::THIS && player.Run().isPlaying(); }));
    EXPECT_TRUE(isOnThePier());
    EXPECT_LT(player.Run().clock.time, 2);
}

TEST(Hopping, RepeatsTheTimeTriggersOfTheStageAfterARestart) {
    Hopper player;
    const auto stage = player.app.resources.Find<Template>("maps/slowboat");
    auto* action = stage->object->Add<LogicTrigger>();
    action->OnTrigger.calls = {
        {.target = stage->object->Add<AnimationTool>(), .operation = "ChangeEnemyDamage", .argument = 7.0f}};
    auto* trigger = stage->object->Add<TimeMusicTrigger>();
    trigger->timeTrigger = 5;
    trigger->listTrigger = {action};
    player.Open("slowboat");
    const auto damage = [&] { return player.Run().mapData->enemyDamage; };
    const float usual = damage();
    ASSERT_TRUE(player.SteerTo(6));
    EXPECT_EQ(damage(), 7);
    player.Touch("hud/pause");
    player.Touch("again");
    ASSERT_TRUE(player.RunUntil([&] { return GameController::THIS && player.Run().isPlaying(); }));
    EXPECT_EQ(damage(), usual);
    ASSERT_TRUE(player.SteerTo(6));
    EXPECT_EQ(damage(), 7);
}

TEST(Hopping, RestartsTheFilmOfTheStageWithTheMusic) {
    Hopper player;
    const auto stage = player.app.resources.Find<Template>("maps/slowboat");
    auto* film = stage->object->AddNew("film")->Add<VideoPlayer>();
    const TemporaryFolder folder;
    film->file = std::make_shared<FilmFile>();
    film->file->file = std::make_shared<std::filesystem::path>(folder / "film.mp4");
    RunFfmpeg({"-f", "lavfi", "-i", "testsrc=duration=20:size=60x60:rate=10"}, *film->file->file);
    stage->object->Get<MapData>()->videoPlayer = film;
    player.Open("slowboat");
    const auto time = [&] { return player.Run().musicController->stageVideo->Time(); };
    ASSERT_TRUE(player.SteerTo(6));
    EXPECT_NEAR(time(), 6, 0.2);
    player.Touch("hud/pause");
    player.Touch("again");
    ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
    ASSERT_TRUE(player.SteerTo(2));
    EXPECT_NEAR(time(), 2, 0.2);
}

TEST(Hopping, ResetsTheZoomOfTheStageOnARestart) {
    Hopper player;
    const auto stage = player.app.resources.Find<Template>("maps/slowboat");
    Vesk::NoteEventItem closer(0, "closer", "Add Map Zoom", "1", "", "", true, Vesk::NoteEventType::DATA_MUSIC_TRIGGER,
                               3, -1, -1);
    stage->object->Get<DataEventHandler>()->listNoteEvents.push_back(closer);
    player.Open("slowboat");
    const auto size = [&] { return player.Run().mapData->object->scale.x; };
    const float usual = size();
    ASSERT_TRUE(player.SteerTo(6));
    EXPECT_GT(size(), usual * 1.5f);
    player.Touch("hud/pause");
    player.Touch("again");
    ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
    EXPECT_EQ(size(), usual);
}

TEST(Hopping, SavesStarsOnlyWithTheMusicOfItsSong) {
    Hopper player;
    player.Open("slowboat");
    player.Manager().starCount = 2;
    for (const bool isOther : {true, false}) {
        TheLevel().isOtherMusic = isOther;
        player.Run().KeepWin();
        EXPECT_EQ(player.app.settings.GetInt("Slow BoatStars"), isOther ? 0 : 2);
    }
}

TEST(Hopping, SavesStarsBeforeTheFarewell) {
    Hopper player;
    player.Open("slowboat");
    player.Run().mapData->listEndAnimation = {player.Run().object->AddNew("farewell")};
    player.Manager().starCount = 2;
    player.Run().EndSong();
    EXPECT_FALSE(player.Run().IsLeaving());
    EXPECT_EQ(player.app.settings.GetInt("Slow BoatStars"), 2) << "the game may be closed during the farewell";
}

TEST(Hopping, ResetsSingersAndAccuracyOnARestart) {
    Hopper player;
    player.Open("slowboat");
    const auto isHolding = [&] { return player.Run().mapData->myPlayer->curAnim.starts_with("SingLongStart"); };
    ASSERT_TRUE(player.Steer(isHolding));
    player.Run().MissPressButton(0, false);
    player.Run().mapData->myPlayer->SingLongStart(0);
    player.Run().mapData->opPlayer->Sing(0);
    EXPECT_LT(player.Run().mapData->accuracy, 100);
    player.Touch("hud/pause");
    player.Touch("again");
    ASSERT_TRUE(player.RunUntil([&] { return !player.Run().mapData->opPlayer->curAnim.starts_with("Sing"); }));
    EXPECT_FALSE(player.Run().isPlaying()) << "the opponent should stop singing before the countdown ends";
    ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
    EXPECT_FALSE(isHolding()) << "the player's singer shouldn't hold a note before the first one";
    EXPECT_EQ(player.Run().mapData->accuracy, 100);
}

TEST(Hopping, ShowsTheStarsOfFetchedSongsToo) {
    Hopper player;
    player.Load("scenes/LevelSelectPlinkaro");
    const auto fetched = std::make_shared<Song>();
    fetched->songName = "Up/Down";
    TheLevel().listAllSongs.push_back(fetched);
    for (int caught : {2, 1}) SongPlinkaro::KeepStars(*fetched, caught);
    player.Stage::Run(1);
    player.Touch("your stars");
    const auto& songs = player.Find<SongManager>()->songs;
    EXPECT_EQ(std::ranges::count(songs, "Slow Boat", &SongPlinkaro::Title), 1);
    EXPECT_EQ(songs.back()->Title(), "Up/Down");
    EXPECT_EQ(songs.back()->stars, 2);
}

TEST(Hopping, ShowsEveryStageOfASongOnlyAboveTheRoad) {
    Hopper player;
    player.app.resources.Find<Template>("maps/flipside")->object->Get<AllModLoader>()->mapPoolSize = 2;
    player.Open("flipside");
    ASSERT_TRUE(player.SteerTo(50)); // on the third stage, which was created during the song
    EXPECT_TRUE(player.Has<MapData>("flipside on the reef(Clone)"));
    for (const Sprite* part : player.Run().background->GetAllBelow<Sprite>())
        EXPECT_EQ(part->masking, Masking::Inside) << part->object->name;
}

TEST(Video, StartsAtTheGivenTimeAndContinuesAfterAPause) {
    TemporaryFolder content;
    RunFfmpeg({"-f", "lavfi", "-i", "testsrc=duration=4:size=60x60:rate=10"}, content / "hop.mp4");
    Stage stage("", {.content = {content}});
    Object& place = *stage.game.root.AddNew("film");
    place.Add<VideoPlayer>();
    place.Add<Sprite>();
    MyYoutubePlayer& film = *place.Add<MyYoutubePlayer>();
    YoutubeController& controller = *stage.game.root.AddNew("song")->Add<YoutubeController>();
    film.LoadYoutubeVideo(&controller, "hop");
    EXPECT_EQ(film.youtubeController, &controller);
    ASSERT_TRUE(stage.RunUntil([&] { return film.IsLoaded(); }));
    film.Play(1.5f);
    stage.Run(0.2);
    EXPECT_NEAR(film.GetTime(), 1.7, 0.1);
    film.Pause();
    film.Play(0);
    stage.Run(0.2);
    EXPECT_NEAR(film.GetTime(), 1.9, 0.15) << "it should continue from the pause";
}

TEST(Hopping, ReportsASongWithoutNotesForThisSide) {
    Hopper player;
    TheLevel().StartGame(GameMode::PlinkaroFreePlay, "slowboat", false);
    const auto stage = player.app.resources.Find<Template>("maps/slowboat");
    auto chart = std::make_shared<TextAsset>();
    chart->text = R"({"song": {"bpm": 120, "notes": [{"mustHitSection": false, "sectionNotes": [[1000, 0, 0]]}]}})";
    stage->object->Get<MapData>()->noteDatas = {chart};
    player.app.scenes.Load(TheLevel().GetSceneGameName());
    ASSERT_TRUE(player.RunUntil([&] { return player.Logged("There are no notes for this side"); }));
    player.Stage::Run(0.5);
    player.Touch("dialog/button 1");
    EXPECT_TRUE(player.RunUntil([&] { return player.app.scenes.ActiveName() == "LevelSelectPlinkaro"; }));
}

// A whole session, and what the game still knows after a restart.
TEST(Hopping, LeadsFromTheHubThroughARevivalToTheListOfStars) {
    const TemporaryFolder data;
    const auto comesTo = [](Hopper& player, const char* scene) {
        return player.RunUntil([&] { return player.app.scenes.ActiveName() == scene; }, 60);
    };
    const auto play = [](Hopper& player, const char* song) {
        ListView& list = *player.Find<ListView>("list");
        for (int i = 0;; ++i) {
            list.JumpTo(i);
            player.Frame();
            SongUI* row = list.CellAt(i)->object->Get<SongUI>();
            if (row && row->song->id == song) return row->Play();
        }
    };
    {
        Hopper player({.data = data});
        const int week = GameConfig::PLINKARO_MODE_UNLOCK_WEEK;
        TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, week, true);
        player.Load("scenes/ModeSelect5");
        player.Stage::Run(1);
        player.Find<Button>("others/hop")->Click();
        ASSERT_TRUE(comesTo(player, "LevelSelectPlinkaro"));
        player.Stage::Run(1);
        player.Touch("column/back");
        ASSERT_TRUE(comesTo(player, "ModeSelect5"));
        player.Stage::Run(1);
        player.Find<Button>("others/hop")->Click();
        ASSERT_TRUE(comesTo(player, "LevelSelectPlinkaro"));
        player.Stage::Run(1);

        play(player, "slowboat");
        ASSERT_TRUE(comesTo(player, "PlinkaroGame"));
        ASSERT_TRUE(player.Steer([&] { return GameController::THIS && player.Run().isPlaying(); }));
        player.Run().musicController->currentSong->endTime = 45;
        const int coins = PlayerDataStore::GetCoins();
        ASSERT_TRUE(player.Steer([&] { return player.app.scenes.ActiveName() == "GameResult"; }));
        const int paid = GameConfig::NUM_COIN_BONUS_EACH_SONG_PLINKARO;
        EXPECT_EQ(DataTransaction::Instance().coinBonus, paid);
        EXPECT_GE(PlayerDataStore::GetCoins(), coins + paid);

        player.Load("scenes/LevelSelectPlinkaro");
        player.Stage::Run(1);
        play(player, "blowitout");
        ASSERT_TRUE(comesTo(player, "PlinkaroGame"));
        ASSERT_TRUE(player.Steer([&] { return GameController::THIS && player.Run().isPlaying(); }));
        ASSERT_TRUE(player.SteerTo(20));
        const int colours = player.Manager().gameTheme->currentThemeIndex;
        const Ref<GameController> same = GameController::THIS;
        player.Touch("hud/pause");
        player.Touch("again");
        ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
        EXPECT_EQ(same, GameController::THIS) << "without another loading screen";
        EXPECT_LT(player.Run().clock.time, 1);
        EXPECT_EQ(player.Run().score + player.Run().combo + player.Manager().starCount, 0);
        EXPECT_NE(player.Manager().gameTheme->currentThemeIndex, colours);

        ASSERT_TRUE(player.RunUntil([&] { return player.Run().gameState == GameState::GAME_OVER; }, 60))
            << "without steering the flame should fall";
        const float fell = player.Left().timePlay;
        ASSERT_TRUE(player.Steer([&] { return player.Has<Button>("buttons/next"); }))
            << "the simulated player should let go after the fall";
        player.Stage::Run(3);
        PlayerDataStore::SetPlayGameCount(1);
        PlayerDataStore::IsFreeRevivalUsed = false;
        player.Touch("buttons/next");
        player.Touch("free");
        ASSERT_TRUE(player.RunUntil([&] { return player.Run().isPlaying(); }));
        EXPECT_NEAR(player.Run().SongTime(), fell, 0.1);
        EXPECT_TRUE(player.Run().IsUnDying());
        player.Run().musicController->currentSong->endTime = 50;
        ASSERT_TRUE(player.Steer([&] { return player.app.scenes.ActiveName() == "GameResult"; }));
        EXPECT_EQ(DataTransaction::Instance().gameResult, GameResultType::WIN);
        player.Stage::Run(2);
    }
    Hopper player({.data = data});
    player.Load("scenes/LevelSelectPlinkaro");
    player.Stage::Run(1);
    EXPECT_GT(PlayerDataStore::GetHighScore(GameMode::PlinkaroFreePlay, "slowboat"), 0);
    while (player.Has<Button>("dialog/take")) player.Touch("dialog/take"); // rewards of achievements
    player.Touch("your stars");
    const auto& songs = player.Find<SongManager>()->songs;
    const auto slowBoat = std::ranges::find(songs, "Slow Boat", &SongPlinkaro::Title);
    ASSERT_NE(slowBoat, songs.end());
    EXPECT_GE((*slowBoat)->stars, 2);
}

}
