#include "tests/content/screens.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/achievements/achievement_collection.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"

namespace turnsong {

ModuleScreens::ModuleScreens(std::initializer_list<Screen> more) { All().insert(All().end(), more); }

std::vector<Screen>& ModuleScreens::All() {
    static std::vector<Screen> all;
    return all;
}

void OpenStory(Stage& stage, const char* song) {
    OpenSong(stage.app, song, DifficultMode::normal, GameMode::StoryMode);
    stage.Frame();
}

void PlayTo(Stage& stage, double second) {
    SimulatedPlayer player(stage.app.input);
    while (GameController::THIS->clock.time < second) {
        player.Step(1 / 60.0);
        stage.Frame();
    }
}

void PlaySong(Stage& stage, const char* song, double until, GameMode mode) {
    OpenSong(stage.app, song, DifficultMode::normal, mode);
    stage.Frame();
    PlayTo(stage, until);
}

void ShowResult(Stage& stage, GameMode mode, const char* song, GameResultType result) {
    LevelController& level = *LevelController::ins;
    level.StartGame(mode, song, false);
    level.AddScore(12'345, true);
    const auto record = std::make_shared<MatchRecorder>(song, 0, "lamp", DifficultMode::normal);
    record->perfectCount = 120;
    record->goodCount = 34;
    record->coolCount = 12;
    record->badCount = 5;
    record->missCount = 8;
    record->accuracy = 91.25f;
    record->rating = 12;
    DataTransaction& data = DataTransaction::Instance();
    data.Take(record);
    data.gameResult = result;
    data.coinBonus = 10;
    data.listGachaItemRewards = {{The<Resources>().Find<ItemMaster>("gacha/Ticket"), 12}};
    stage.Load("scenes/GameResult");
    stage.Run(8);
    stage.Find<AchievementNotificationController>()->Hide(); // its cards cover the songs that are offered below
    stage.Run(4);
    while (stage.Has<RewardReceivedPopup>()) stage.Find<RewardReceivedPopup>()->Hide();
    stage.Frame();
}

void TellAchievements(Stage& stage, std::size_t count) {
    auto all = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection")->allAchievements;
    all.erase(all.begin(), all.begin() + 3);
    all.resize(count);
    stage.game.Find<AchievementNotificationController>(true)->Show(all);
    stage.Run(1);
}

void OpenHub(Stage& stage) {
    PlayerDataStore::IsLoginBonusPopupShown = true;
    stage.Load("scenes/ModeSelect5");
    stage.Run(0.5);
}

void OpenFromHub(Stage& stage, const char* button) {
    OpenHub(stage);
    stage.Tap(button);
    stage.Run(0.5);
}

}
