// Achievements as a player sees them, from the result of a song to the list in the hub.
#include "engine/store/files.h"
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/core/storages.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/songs/song_ui.h"
#include "game/gameplay/cues/animation_tool.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/achievements/achievement_collection.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/achievements/challenge.h"
#include "game/progression/activity/action_event.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/play_activities.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/screens/achievements/achievement_item.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class AchievementsTest : public testing::Test {
protected:
    AchievementsTest() { Begin(); }

    void Begin(int height = 960) { // starts the game, or restarts it with the player's stored data
        running.reset();
        running = std::make_unique<Stage>("", Stage::Options{.height = height, .data = folder});
        StartGame(running->app);
    }

    // Opens the result of a song that the player has won with an average play.
    void Win(const std::string& id, GameMode mode = GameMode::FreePlay) {
        Stage& stage = *running;
        LevelController& level = TheLevel();
        level.StartGame(mode, id, false);
        DataTransaction& data = DataTransaction::Instance();
        data.gameResult = GameResultType::WIN;
        data.perfectCount = 20;
        data.missCount = 8;
        const SongPtr song = level.GetCurrentSong();
        data.matchRecorder = std::make_shared<MatchRecorder>(id, song->week, song->weekId, DifficultMode::normal);
        data.matchRecorder->SetGameMode(mode);
        data.matchRecorder->missCount = 8;
        data.matchRecorder->accuracy = 80;
        data.matchRecorder->rating = 40;
        data.matchRecorder->date = *ReadDate("2026-06-03T12:00:00Z");
        stage.Load("scenes/GameResult");
        stage.Frame();
    }
    void LoseThen(const char* way, GameMode mode) {
        Stage& stage = *running;
        OpenSong(stage.app, "slowboat", DifficultMode::normal, mode);
        ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }));
        TheRun().PreGameOver();
        ASSERT_TRUE(stage.RunUntil([&] { return stage.Has<Button>(way); }));
        stage.Run(2);
        stage.Tap(way);
    }
    std::string Cards() {
        std::string titles;
        for (const auto* card : running->game.FindAll<AchievementNotificationItemController>())
            if (card->object->scale.x > 0) titles += card->txtTitle->text + "\n";
        return titles;
    }
    void OpenList() {
        Stage& stage = *running;
        stage.Load("scenes/ModeSelect5");
        stage.Run(0.5);
        ModeSelectController::ins->ShowPage("Achievements");
        stage.Run(0.5);
    }

    TemporaryFolder folder;
    std::unique_ptr<Stage> running;
};

TEST_F(AchievementsTest, CardsAppearAndCoinsArePaidWithoutADialog) {
    Stage& stage = *running;
    const int coins = PlayerDataStore::GetCoins();
    Win("slowboat", GameMode::StoryMode);
    stage.Run(4);
    EXPECT_EQ(Cards(), "") << "the player is still reading the result";
    EXPECT_FALSE(stage.Has<Label>("for achievements/amount"));
    stage.RunUntil([&] { return !Cards().empty(); }, 4);
    EXPECT_EQ(Cards(), "The First Answer\nUp the Stairs\nCast Off\n");
    stage.Run(1);
    if (const char* pictures = std::getenv("SCREENS")) stage.SavePicture(std::string(pictures) + "/paid.png");
    EXPECT_EQ(stage.Find<Label>("for achievements/amount")->text, "+20");
    EXPECT_EQ(PlayerDataStore::GetCoins(), coins + 20);
    stage.Run(4.8);
    EXPECT_NE(Cards(), "");
    EXPECT_FALSE(stage.Has<RewardReceivedPopup>());
    stage.Run(0.8);
    EXPECT_EQ(Cards(), "");
}

TEST_F(AchievementsTest, AreSavedBeforeTheFarewellAndShownOnTheResult) {
    for (const GameMode mode : {GameMode::StoryMode, GameMode::TwoZorbel}) {
        SCOPED_TRACE(NameOf(mode));
        running->app.settings.DeleteAll();
        Begin();
        Stage& stage = *running;
        OpenSong(stage.app, "blowitout", DifficultMode::normal, mode);
        ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }, 60));
        const auto cup = std::make_shared<ActionEvent>();
        cup->eventId = "another-cup";
        AnimationTool().FireActionEvent(cup);
        TheRun().EndSong();
        for (const char* id : {"first-song", "another-cup"})
            EXPECT_TRUE(AchievementStorage::IsCollected(id)) << id << ": the game may be closed during the farewell";
        const int coins = PlayerDataStore::GetCoins();
        ASSERT_TRUE(stage.RunUntil([&] { return !Cards().empty(); }, 60));
        EXPECT_NE(Cards().find("The First Answer"), std::string::npos);
        EXPECT_EQ(PlayerDataStore::GetCoins(), coins) << "the coins are paid only once";
    }
}

TEST_F(AchievementsTest, OtherSongsAppearOnceTheCardsAreGone) {
    Stage& stage = *running;
    Win("slowboat");
    ASSERT_TRUE(stage.RunUntil([&] { return !Cards().empty(); }));
    while (!Cards().empty()) {
        ASSERT_FALSE(stage.Has<SongUI>());
        stage.Run(0.2);
    }
    EXPECT_TRUE(stage.RunUntil([&] { return stage.Has<SongUI>(); }, 1));
}

TEST_F(AchievementsTest, AchievementsOfOneFrameAreShownTogether) {
    Stage& stage = *running;
    stage.Load("scenes/GameResult");
    stage.Run(8);
    const auto collection = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection");
    const Achievements& some = collection->allAchievements;
    auto& news = *stage.Find<AchievementNotificationController>();
    const auto title = [&](int i) { return Translated(some[std::size_t(i)]->title) + "\n"; };
    for (int i : {0, 1}) news.Show({some[std::size_t(i)]});
    stage.Run(0.1);
    EXPECT_EQ(Cards(), title(0) + title(1));
    news.Show({some[2]});
    stage.Run(0.1);
    EXPECT_EQ(Cards(), title(2)) << "a later card replaces the others";
}

TEST_F(AchievementsTest, EachHasACardIfThereIsRoom) {
    Begin(1200);
    Stage& stage = *running;
    stage.Load("scenes/GameResult");
    stage.Run(8);
    const auto collection = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection");
    const Achievements four(collection->allAchievements.begin(), collection->allAchievements.begin() + 4);
    std::string titles;
    for (const AchievementPtr& one : four) titles += Translated(one->title) + "\n";
    stage.Find<AchievementNotificationController>()->Show(four);
    stage.Run(0.1);
    EXPECT_EQ(Cards(), titles);
}

// An item that an achievement gives is shown on a panel of its own.
class AchievementsWithAnItem : public AchievementsTest {
protected:
    void Promise() {
        const auto collection = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection");
        collection->allAchievements.front()->rewards = {
            std::make_shared<RewardData>("lantern-ticket", RewardType::GET_ITEM, 3)};
    }
    int Tickets() { return PlayerDataStore::GetGachaItemCount("lantern-ticket"); }
};

TEST_F(AchievementsWithAnItem, TheItemIsGivenInTheHubEvenAfterAnotherSong) {
    Stage& stage = *running;
    Promise();
    Win("slowboat");
    stage.Run(20);
    EXPECT_FALSE(stage.Has<RewardReceivedPopup>()) << "the panel would cover buttons that the player is about to press";
    OpenSong(stage.app, "quarter", DifficultMode::normal);
    stage.Run(5);
    stage.Load("scenes/GameResult");
    stage.Run(9);
    EXPECT_EQ(Tickets(), 0) << "that result belongs to another song";
    PlayerDataStore::IsLoginBonusPopupShown = true;
    stage.Load("scenes/ModeSelect5");
    stage.Run(1);
    EXPECT_EQ(Tickets(), 3);
    EXPECT_TRUE(stage.Has<RewardReceivedPopup>());
}

TEST_F(AchievementsWithAnItem, TheItemIsGivenEvenIfTheGameWasClosedBefore) {
    Promise();
    Win("slowboat");
    running->Run(1);
    Begin();
    running->Load("scenes/ModeSelect5");
    running->Run(0.5);
    EXPECT_EQ(Tickets(), 3);
}

TEST_F(AchievementsTest, ALossCountsAndItsCardAppearsInTheHub) {
    for (const GameMode mode : {GameMode::FreePlay, GameMode::PlinkaroFreePlay, GameMode::Challenge}) {
        SCOPED_TRACE(NameOf(mode));
        running->app.settings.DeleteAll();
        Begin();
        Stage& stage = *running;
        LoseThen("home", mode);
        EXPECT_TRUE(AchievementStorage::IsCollected("lost")) << "the player may close the game now";
        ASSERT_TRUE(stage.RunUntil([&] { return !GameController::THIS; }));
        if (!ModeSelectController::ins) stage.Load("scenes/ModeSelect5");
        EXPECT_TRUE(stage.RunUntil([&] { return !Cards().empty(); }, 2));
        EXPECT_EQ(StorageRegistry::Instance().GetAchievementStorage().GetCounter("lost-3"), 1)
            << "the loss counts once";
    }
}

TEST_F(AchievementsTest, TheCardForALossAppearsAfterTheRetry) {
    const int coins = PlayerDataStore::GetCoins();
    LoseThen("again", GameMode::FreePlay);
    ASSERT_TRUE(running->RunUntil([] { return !GameController::THIS; }));
    ASSERT_TRUE(running->RunUntil([] { return GameController::THIS && TheRun().isPlaying(); }));
    TheRun().EndSong();
    ASSERT_TRUE(running->RunUntil([&] { return !Cards().empty(); }));
    EXPECT_TRUE(Cards().starts_with("Even Lamps Go Out"));
    running->Run(0.1);
    const int paid = PlayerDataStore::GetCoins() - coins - DataTransaction::Instance().coinBonus;
    EXPECT_EQ(running->Find<Label>("for achievements/amount")->text, "+" + std::to_string(paid))
        << "the sum of all achievements";
}

TEST_F(AchievementsTest, CardsAppearInTheHubIfThePlayerLeavesTheResultEarly) {
    Win("slowboat");
    running->Run(2);
    running->Tap("others/home");
    ASSERT_TRUE(running->RunUntil([] { return bool(ModeSelectController::ins); }));
    ASSERT_TRUE(running->RunUntil([&] { return !Cards().empty(); }));
    EXPECT_TRUE(Cards().starts_with("The First Answer"));
}

TEST_F(AchievementsTest, BotPlayPartsOfSongsAndPracticeDontCount) {
    TheLevel().isBotPlay = true;
    Win("slowboat");
    TheLevel().isBotPlay = false;
    TheLevel().startTimeCustom = 10;
    Win("slowboat");
    TheLevel().startTimeCustom = 0;
    Win("slowboat", GameMode::PracticeFreePlay);
    EXPECT_EQ(Cards(), "");
}

// Ids of the achievements that a flawless play on hard reaches.
static std::string BroughtBy(const char* id, GameMode mode) {
    const SongPtr song = *std::ranges::find(TheLevel().listAllSongs, id, &Song::id);
    auto record = std::make_shared<MatchRecorder>(id, song->week, song->weekId, DifficultMode::hard);
    record->SetGameMode(mode);
    record->perfectCount = 80;
    record->score = 9000;
    record->accuracy = 100;
    record->rating = 1;
    record->date = *ReadDate("2026-06-03T12:00:00Z");
    const auto collection = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection");
    std::string ids;
    for (const AchievementPtr& one : collection->Check(FinishedGameActivity(record))) ids += one->id + " ";
    return ids;
}

TEST_F(AchievementsTest, SkillIsRewardedOnlyWhereTheSongDoesntWaitForThePlayer) {
    EXPECT_EQ(BroughtBy("slowboat", GameMode::CharacterTest), "first-song slowboat ");
    EXPECT_EQ(BroughtBy("slowboat", GameMode::CharacterTestV2), "");
    EXPECT_EQ(BroughtBy("slowboat", GameMode::FreePlayNoteUp),
              "first-free songs-3 no-miss accuracy perfect score top-10 top-1 secret-gold ");
    EXPECT_EQ(BroughtBy("blowitout", GameMode::StoryModeNoteUp), "first-story blowitout week-lamp ");
}

TEST_F(AchievementsTest, ATapOpensTheStoryOrWeekThatIsAskedFor) {
    OpenList();
    TheLevel().SetGameMode(GameMode::FreePlay);
    running->Find<AchievementItemController>("first-story")->OnClick();
    running->Run(1);
    EXPECT_EQ(TheLevel().gameMode, GameMode::StoryMode);
    OpenList();
    running->Find<AchievementItemController>("week-morning")->OnClick();
    running->Run(1);
    EXPECT_EQ(running->Find<Label>("week")->text, "DOZEN") << "though it is still locked";
}

TEST_F(AchievementsTest, AreListedFirstAndTheOthersOpenTheirSong) {
    Stage& stage = *running;
    Win("quarter");
    OpenList();
    std::vector<std::string> titles;
    for (const auto* cell : stage.game.FindAll<AchievementItemController>()) titles.push_back(cell->txtTitle->text);
    ASSERT_GE(titles.size(), 30u);
    EXPECT_EQ(titles[0], "The First Answer");
    EXPECT_EQ(titles[1], "Just for Fun");
    EXPECT_EQ(titles[2], "On Time for Once");
    EXPECT_EQ(titles[3], "Up the Stairs");
    EXPECT_EQ(TheLevel().gameMode, GameMode::StoryMode);
    stage.Find<AchievementItemController>("blowitout")->OnClick();
    stage.Run(1);
    EXPECT_FALSE(stage.Has<AchievementItemController>());
    EXPECT_EQ(TheLevel().gameMode, GameMode::FreePlay);
    stage.Load("scenes/ModeSelect5"); // as after leaving the song
    stage.Run(0.5);
    EXPECT_TRUE(stage.Has<AchievementItemController>());
}

TEST_F(AchievementsTest, WinsOfSeveralSongsAddUp) {
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(Cards().find("And You Answer"), std::string::npos);
        Win("slowboat");
        running->RunUntil([&] { return !Cards().empty(); }, 8);
    }
    EXPECT_NE(Cards().find("And You Answer"), std::string::npos);
}

// Achievements have texts in every language and an icon, and challenges have texts.
TEST_F(AchievementsTest, ContentIsComplete) {
    Stage& stage = *running;
    PlayerDataStore::IsDebugMode = true; // logs texts that have no translation
    const auto collection = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection");
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    stage.app.log.lines.clear();
    for (int language = 0; language < int(GameConfig::LANGUAGES_CODE.size()); ++language) {
        Language::SetCurrent(language);
        for (const AchievementPtr& achievement : collection->AllAchievements()) {
            EXPECT_EQ((achievement->Title() + achievement->Content()).find('~'), std::string::npos) << achievement->id;
            EXPECT_NE(achievement->icon, nullptr) << achievement->id;
        }
        std::vector<ChallengePtr> way{road->StartChallenge()};
        for (std::size_t i = 0; i < way.size(); ++i) {
            for (const auto& task : way[i]->challengeAchievements) EXPECT_NE(task->Title() + task->Description(), "");
            way.insert(way.end(), way[i]->nextChallenges.begin(), way[i]->nextChallenges.end());
        }
        EXPECT_GE(way.size(), 12u);
    }
    for (const Log::Line& line : stage.app.log.lines) EXPECT_LT(line.level, Log::Warning) << line.text;
}

}
