// Challenges as players meet them: whether each can be solved, and a longer session with them.
// With SCREENS=/tmp/screens it saves a screenshot of each step, in English or, with SCREENS_LANGUAGE=de, in German.
#include "engine/ui/scroll.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/challenge/challenge_achievement_item.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/achievements/challenge.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/play_activities.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/screens/gacha/gacha_popup.h"
#include "game/sound/audio_manager2.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

constexpr float expert = 0.015f, beginner = 0.06f; // standard deviation of touches, in seconds

struct Attempt {
    const char* challenge;
    float scatter;
};

class AnyChallenge : public testing::TestWithParam<Attempt> {
protected:
    AnyChallenge() { StartGame(stage.app); }

    void Sing(const ChallengePtr& challenge, const std::shared_ptr<ChallengeAchievement>& task, float scatter) {
        PlayingChallenge::Instance().Set(challenge, task);
        TheLevel().gameModeChallenge = GameMode::FreePlay;
        OpenSong(stage.app, task->GetSong()->id, task->difficultMode, GameMode::Challenge);
        SimulatedPlayer player(stage.app.input, scatter);
        const bool isOver = stage.RunUntil(
            [&] {
                player.Step(1 / 60.0);
                return stage.app.scenes.ActiveName() == "ChallengeGameResult";
            },
            300);
        ASSERT_TRUE(isOver);
    }

    Stage stage;
};

TEST_P(AnyChallenge, CanBeSolvedWithFallingNotes) {
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    road->StartChallenge();
    const auto& [id, scatter] = GetParam();
    const ChallengePtr challenge = *std::ranges::find(road->challenges, id, &BaseChallenge::id);
    for (const auto& task : challenge->challengeAchievements) {
        const std::vector<GameMode> ways = task->GameModes();
        if (std::ranges::find(ways, GameMode::FreePlay) == ways.end()) continue;
        Sing(challenge, task, scatter);
        const DataTransaction& data = DataTransaction::Instance();
        const auto& play = data.gameResult == GameResultType::CHALLENGE_BROKEN ? data.onBrokeChallengeContext->Recorder
                                                                               : data.onFinishedSongActivity->Recorder;
        EXPECT_TRUE(task->IsCompletedIn(id)) << play->ToString();
        if (std::getenv("TELL")) std::printf("%s %s %g: %s\n", id, task->id.c_str(), scatter, play->ToString().c_str());
    }
}

INSTANTIATE_TEST_SUITE_P(, AnyChallenge,
                         testing::Values(Attempt{"cast-off", beginner}, Attempt{"low-tide", beginner},
                                         Attempt{"stairs", beginner}, Attempt{"cast-off", expert},
                                         Attempt{"low-tide", expert}, Attempt{"stairs", expert},
                                         Attempt{"clockwork", expert}, Attempt{"storm", expert},
                                         Attempt{"toll", expert}, Attempt{"diving-bell", expert},
                                         Attempt{"reef", expert}, Attempt{"balloon", expert},
                                         Attempt{"night-watch", expert}, Attempt{"sunrise", expert}),
                         [](const auto& attempt) {
                             std::string name = attempt.param.challenge;
                             std::erase(name, '-');
                             return name + (attempt.param.scatter == expert ? "ByAnExpert" : "ByABeginner");
                         });

// ---- a longer session

class ChallengeEvening : public testing::Test {
protected:
    ChallengeEvening() { Begin(); }

    void Begin() { // starts the game, or restarts it with the player's stored data
        provided.reset();
        stage.reset();
        stage = std::make_unique<Stage>("", Stage::Options{.data = folder});
        provided.emplace(ads);
        ads.kinds = {AdKind::Rewarded};
        StartGame(stage->app);
        if (const char* code = std::getenv("SCREENS_LANGUAGE")) {
            const auto& codes = GameConfig::LANGUAGES_CODE;
            Language::SetCurrent(int(std::ranges::find(codes, code) - codes.begin()));
        }
        PlayerDataStore::IsLoginBonusPopupShown = true;
        PlayerDataStore::SetPlayGameCount(5);
    }
    const std::string& Scene() const { return stage->app.scenes.ActiveName(); }
    void Show(const char* step) {
        if (const char* pictures = std::getenv("SCREENS"))
            stage->SavePicture(Format("{}/{} {}.png", pictures, step,
                                      std::getenv("SCREENS_LANGUAGE") ? std::getenv("SCREENS_LANGUAGE") : "en"));
    }
    void Touch(const char* part, double seconds = 1) {
        stage->Tap(part);
        stage->Run(seconds);
    }
    // Opens the result of the song that unlocks challenges, and waits until the result has announced them.
    void ClearTheBell() {
        const int week = UnlockableMode::Of(GameMode::Challenge).UnlockWeek();
        for (int each = 0; each <= week; ++each) TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, each, true);
        TheLevel().StartGame(GameMode::StoryMode, "brighter", false);
        DataTransaction& data = DataTransaction::Instance();
        data.gameResult = GameResultType::WIN;
        data.matchRecorder = std::make_shared<MatchRecorder>("brighter", week, "bell", DifficultMode::normal);
        data.matchRecorder->SetGameMode(GameMode::StoryMode);
        data.matchRecorder->isClearWeek = true;
        data.matchRecorder->missCount = 5;
        stage->Load("scenes/GameResult");
        stage->Run(1.5);
    }
    void OpenMap() {
        stage->Load("scenes/ModeSelect5");
        stage->Run(1);
        if (stage->Has<Button>("challenge")) stage->Find<Button>("challenge")->Click(); // otherwise the map is open
        stage->Run(1.2);
        TakeGifts();
    }
    // Closes the rewards of achievements and the wheel, which open by themselves.
    void TakeGifts() {
        stage->Run(5);
        while (stage->Has<RewardReceivedPopup>()) stage->Find<RewardReceivedPopup>()->Hide();
        if (stage->Has<GachaPopup>()) stage->Find<GachaPopup>()->Close();
        stage->Run(0.5);
    }
    // Starts the task whose panel is open, and plays it to the result. Misses every note if `hasHands` is false.
    void Play(const char* way, const char* scene, bool hasHands) {
        if (*way) Touch(way, 0.3);
        Touch("play", 0.2);
        Sing(scene, hasHands);
    }
    void Sing(const char* scene, bool hasHands) {
        ASSERT_TRUE(stage->RunUntil([&] { return Scene() == scene && TheRun().isPlaying(); }, 60)) << Scene();
        SimulatedPlayer player(stage->app.input, 0.01f);
        ASSERT_TRUE(stage->RunUntil(
            [&] {
                if (hasHands) player.Step(1 / 60.0);
                return Scene() == "ChallengeGameResult";
            },
            250));
        stage->Run(8);
        TakeGifts();
    }
    // Opens the last of the unlocked tasks with this song.
    void OpenTask(const char* song) {
        Button* task = nullptr;
        for (auto* row : stage->game.FindAll<ChallengeAchievementItemController>()) {
            Button* button = row->object->Get<Button>();
            if (row->txtTitle->text == song && button->isInteractable) task = button;
        }
        ASSERT_NE(task, nullptr) << song << " isn't open";
        task->Click();
        stage->Run(0.7);
    }
    int Marks(Ref<Object> ChallengeAchievementItemController::* mark) {
        int count = 0;
        for (auto* row : stage->game.FindAll<ChallengeAchievementItemController>()) count += (row->*mark)->IsActive();
        return count;
    }

    TemporaryFolder folder;
    ScriptedAds ads;
    std::unique_ptr<Stage> stage;
    std::optional<Provide<AdProvider>> provided;
};

TEST_F(ChallengeEvening, CanBeRetriedPlayedInFourModesAndSkippedForAnAdvert) {
    ClearTheBell();
    Show("0 open");
    OpenMap();
    Show("1 map");
    OpenTask("Slow Boat");
    Show("2 task");
    Play("", "GameChallenge", false);
    EXPECT_EQ(DataTransaction::Instance().gameResult, GameResultType::CHALLENGE_BROKEN);
    Show("3 broken");
    Touch("again", 0.2);
    Sing("GameChallenge", true);
    EXPECT_EQ(DataTransaction::Instance().gameResult, GameResultType::WIN);
    Show("4 solved");
    Touch("next", 1.5);
    Show("5 map after it");

    OpenTask("Slow Boat");
    Play("", "GameChallengeDownToUp", true);
    Show("6 with rising notes");
    Touch("next", 1.5);
    OpenTask("Slow Boat");
    Play("", "GameChallengePlinkaro", true);
    Show("7 hopped");
    Touch("next", 1.5);
    OpenTask("Quarter to Never");
    Play("", "GameChallengePlinkaro", true);
    Show("8 a fourth one");
    Touch("next", 1.5);
    OpenTask("Blow It Out");
    Show("9 four ways");
    Play("shooting", "GameChallengeShooting", true);
    Show("10 with the slingshot");
    Touch("next", 1.5);
    EXPECT_EQ(Marks(&ChallengeAchievementItemController::collectedIcon), 5);

    OpenTask("Sideways");
    Touch("play", 0.2);
    ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "GameChallenge" && TheRun().isPlaying(); }, 60));
    Touch("hud/pause");
    Show("11 pause");
    Touch("dialog/home", 3);
    EXPECT_EQ(Scene(), "ModeSelect5");
    TakeGifts();
    Show("12 map of the hub");
    OpenTask("Sideways");
    Play("", "GameChallenge", false);
    stage->Tap("ad for next");
    stage->Run(0.5);
    for (const AdEvent event : {AdEvent::Opened, AdEvent::Earned, AdEvent::Closed}) ads.SendEvent(event);
    stage->Run(2);
    Show("13 after an advert");
    EXPECT_EQ(Marks(&ChallengeAchievementItemController::byPassIcon), 1);
    stage->app.input.PressKey(Key::Back);
    stage->Run(1);
    EXPECT_FALSE(stage->Has<Button>("ad for next")) << "the next task is already unlocked";
    EXPECT_TRUE(stage->Has<Button>("again"));

    Begin();
    OpenMap();
    EXPECT_EQ(Marks(&ChallengeAchievementItemController::collectedIcon), 5);
    EXPECT_EQ(Marks(&ChallengeAchievementItemController::byPassIcon), 1);
    OpenTask("Sinking Feeling");
}

TEST_F(ChallengeEvening, ThePauseLeadsBackToTheSamePlaceOfTheMapOrToTheMenu) {
    ClearTheBell();
    for (const char* button : {"dialog/home", "dialog/menu"}) {
        OpenMap();
        stage->Find<ScrollView>("column/map")->SetPosition({0, 0.2f});
        OpenTask("Slow Boat");
        Touch("play", 0.2);
        ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "GameChallenge" && TheRun().isPlaying(); }, 60));
        Touch("hud/pause");
        Touch(button, 0);
        ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "ModeSelect5"; }, 5));
        stage->Run(1.1);
        const bool hasMap = stage->Has<ChallengeAchievementItemController>();
        EXPECT_EQ(hasMap, button == std::string("dialog/home"));
        if (hasMap) EXPECT_NEAR(stage->Find<ScrollView>("column/map")->Position().y, 0.2f, 0.001f);
    }
}

TEST_F(ChallengeEvening, CantBePlayedWhileAnEventHasTheSong) {
    ClearTheBell();
    TheLevel().songData->eventDataMasters.front()->eventWeeksData.front().weekId = "lamp";
    OpenMap();
    OpenTask("Slow Boat");
    Touch("play", 0.5);
    EXPECT_EQ(stage->Find<Toast>()->object->GetBelow<Label>()->text,
              "Until the event ends, you can only sing this song there!");
    stage->Run(3);
    EXPECT_EQ(Scene(), "ModeSelect5") << "another song would start";
}

TEST_F(ChallengeEvening, OffersTheHeightOfTheLineOnlyForFallingNotes) {
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    const ChallengePtr any = road->StartChallenge();
    PlayingChallenge::Instance().Set(any, any->challengeAchievements.front());
    for (const GameMode way :
         {GameMode::FreePlay, GameMode::FreePlayNoteUp, GameMode::PlinkaroFreePlay, GameMode::FreePlayShottingGame}) {
        for (const GameMode mode : {way, GameMode::Challenge}) {
            TheLevel().gameModeChallenge = way;
            OpenSong(stage->app, "slowboat", DifficultMode::normal, mode);
            ASSERT_TRUE(stage->RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 60));
            Touch("hud/pause");
            Touch("dialog/options");
            EXPECT_TRUE(stage->Has<RectArea>("rows/everything"));
            for (const char* row : {"rows/line", "rows/own line"})
                EXPECT_EQ(stage->Has<RectArea>(row), way == GameMode::FreePlay) << row << " " << Scene();
        }
    }
}

TEST_F(ChallengeEvening, ShowsItsGoalsBelowTheFacesOnTheHealthBar) {
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    const ChallengePtr any = road->StartChallenge();
    PlayingChallenge::Instance().Set(any, any->challengeAchievements.front());
    TheLevel().gameModeChallenge = GameMode::FreePlay;
    OpenSong(stage->app, "slowboat", DifficultMode::easy, GameMode::Challenge);
    ASSERT_TRUE(stage->RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 60));
    for (const char* face : {"their face", "my face"})
        EXPECT_LE(stage->Find<RectArea>("hud/info")->World().max.y, stage->Find<RectArea>(face)->World().min.y) << face;
}

// A hopping song restarts without loading its scene again.
TEST_F(ChallengeEvening, ResetsItsGoalsWhenAHoppingSongRestarts) {
    ClearTheBell();
    for (const char* won : {"cast-off", "low-tide"})
        StorageRegistry::Instance().GetChallengeStorage().SetGotOver(
            won, won == std::string("cast-off") ? "slowboat-easy" : "slowboat-up");
    OpenMap();
    OpenTask("Slow Boat");
    Touch("play", 0.2);
    ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "GameChallengePlinkaro" && TheRun().missCount == 3; }, 60));
    stage->Run(0.1);
    const auto goals = [&] { return stage->Find<Label>("hud/info")->text; };
    EXPECT_EQ(goals(), "<color=#00FF00>Misses < 8: 3</color>");
    Touch("hud/pause");
    Touch("dialog/again");
    EXPECT_EQ(goals(), "<color=#00FF00>Misses < 8: 0</color>");
    ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "ChallengeGameResult"; }, 100));
    EXPECT_EQ(DataTransaction::Instance().onBrokeChallengeContext->Recorder->missCount, 8);
}

// The challenge is lost, but for achievements the song still counts as finished.
TEST_F(ChallengeEvening, IsLostIfAFinishedSongMissedAGoal) {
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    const ChallengePtr first = road->StartChallenge();
    PlayingChallenge::Instance().Set(first, first->challengeAchievements.front());
    TheLevel().StartGame(GameMode::Challenge, "slowboat", false);
    const auto play = std::make_shared<MatchRecorder>("slowboat", 1, "lamp", DifficultMode::easy);
    play->missCount = 20;
    DataTransaction& data = DataTransaction::Instance();
    data.gameResult = GameResultType::WIN;
    data.onFinishedSongActivity = std::make_shared<FinishedGameActivity>(play);
    stage->Load("scenes/ChallengeGameResult");
    stage->Run(1);
    EXPECT_EQ(data.gameResult, GameResultType::LOSE);
    EXPECT_EQ(stage->Find<Label>("outcome")->text, "<color=#FF1300>DEFEAT</color>");
    EXPECT_EQ(stage->Find<Label>("lines")->text, "- <color=#FF0000>Misses < 8: 20</color><color=#FF0000> ✗</color>");
    EXPECT_TRUE(stage->Has<Button>("again"));
    EXPECT_FALSE(stage->Has<Button>("next"));
    EXPECT_FALSE(stage->Has<Label>("coins/amount")) << "no coins";
    EXPECT_TRUE(stage->Has<AchievementNotificationItemController>()) << "the cards of its achievements";
    EXPECT_TRUE(StorageRegistry::Instance().GetAchievementStorage().IsCollected("first-song"));

    play->missCount = 0;
    data.gameResult = GameResultType::WIN;
    AudioManager2::Instance().PlayBGMusicTemp(The<Resources>().Find<Sound>("Audio/resultPerfect"), false);
    stage->Load("scenes/ChallengeGameResult");
    stage->Run(1);
    EXPECT_EQ(data.gameResult, GameResultType::WIN);
    EXPECT_TRUE(AudioManager2::Instance().IsPlayingBGM()) << "the stage's music continues if the challenge is solved";
}

TEST_F(ChallengeEvening, AChallengeAfterTwoOthersOpensBelowTheSolvedOne) {
    ChallengeStorage& storage = StorageRegistry::Instance().GetChallengeStorage();
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    for (const ChallengePtr& challenge : road->challenges)
        if (challenge->id != "night-watch" && challenge->id != "sunrise")
            storage.SetGotOver(challenge->id, challenge->challengeAchievements.front()->id);
    stage->Load("scenes/Challenge");
    stage->Run(0.5);
    std::string last;
    for (auto* row : stage->game.FindAll<ChallengeAchievementItemController>())
        if (row->txtTitle->text == "Five More Minutes")
            last += row->object->Get<Button>()->isInteractable ? "open " : "closed ";
    EXPECT_EQ(last, "open closed ");
    Touch("back", 3);
    EXPECT_EQ(Scene(), "ModeSelect5");
}

TEST_F(ChallengeEvening, IsLostWithoutHealthAndShowsHowTheGoalsStood) {
    ClearTheBell();
    StorageRegistry::Instance().GetChallengeStorage().SetGotOver("cast-off", "slowboat-easy");
    OpenMap();
    OpenTask("Quarter to Never");
    Touch("play", 0.2);
    ASSERT_TRUE(stage->RunUntil([&] { return stage->Has<Button>("game over/ways/buttons/next"); }, 200));
    stage->Run(2);
    Touch("game over/ways/buttons/next", 2);
    Touch("dialog/no", 0);
    ASSERT_TRUE(stage->RunUntil([&] { return Scene() == "ChallengeGameResult"; }, 10));
    stage->Run(1);
    Show("14 without breath");
    EXPECT_EQ(stage->Find<Label>("lines")->text, "- <color=#FF0000>Accuracy > 80: 0</color><color=#FF0000> ✗</color>");
    EXPECT_EQ(stage->Find<Label>("others/home/label")->text, "Challenges");
    Touch("others/home");
    EXPECT_TRUE(stage->RunUntil([&] { return stage->Has<ChallengeAchievementItemController>(); }))
        << "the result should lead to the map";
}

}
