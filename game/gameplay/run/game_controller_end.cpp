// How a run ends: won, lost, revived or left.
#include "engine/base/log.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/health_displays.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/play_activities.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/flow/next_song.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

constexpr float revivalDelay = 0.5f; // seconds until the song goes on

// ---- the song is over

void GameController::EndSong() {
    gameState = GameState::PRE_GAME_OVER;
    musicController->PauseMusic();
    TheLevel().AddScore(score, true);
    if (!EndFirstTutorial(mapData->listEndAnimation, "maps/TutorialWinDialogCanvas") && MayAdviseOnLatency()) {
        PlayerDataStore::SetLatencyDialogShown(true);
        AddDialog(mapData->listEndAnimation, "maps/TutorialAdjustLatencyAudioCanvas");
    }
    ShowThen(mapData->listEndAnimation, [this] { FinishSongAndWin(); });
}

// The first run ever, won or lost, closes with a word to the player and leads home.
bool GameController::EndFirstTutorial(StageShow::Objects& shown, const char* dialog) {
    if (!std::exchange(PlayerDataStore::IsFirstTutorialPlay, false)) return false;
    AddDialog(shown, dialog);
    return isLeavingToHome = true;
}

// Wireless sound comes late; the player is told once how to adjust the notes to it.
bool GameController::MayAdviseOnLatency() const {
    return GameConfig::ADJUST_LATENCY_ENABLE > 0 && !PlayerDataStore::IsLatencyDialogShown() &&
           The<Device>().hasBluetoothOutput && songID != Song::TutorialId &&
           TheLevel().CanShowRecommendAdjustLatencyAudioDialog();
}

void GameController::AddDialog(StageShow::Objects& shown, const char* path) {
    if (const auto dialog = The<Resources>().Find<Template>(path))
        shown.push_back(Instantiate(*dialog->object, mapData->object));
}

// What the stage shows after a song, won or lost. Without anything to show the run goes on at once.
void GameController::ShowThen(const StageShow::Objects& objects, std::function<void()> then) {
    if (objects.empty()) return then();
    FocusCharacter(nullptr);
    AdsManager::showBannerView(false);
    if (gameUI) gameUI->StartAnimation();
    AudioManager2::Instance().PlayBGMusicTemp(mapData->backgroundMusicEnd);
    show.Begin(*this, objects, GameConfig::ANIM_TIME, [then = std::move(then)] {
        AudioManager2::Instance().StopBGM();
        then();
    });
}

void GameController::FinishSongAndWin() {
    if (mapData->musicInst) AudioManager2::Instance().PlayBGMusicTemp(mapData->musicInst); // into the result
    BoostState::ClearActiveBoosts();
    AdsManager::showBannerView(false);
    WinGame();
}

void GameController::WinGame() { GoToResultScreen(GameResultType::WIN); }

void GameController::GoToResultScreen(GameResultType result) {
    if (isLeavingToHome) return LoadScene(SCENE_HOME);
    WriteMatchResult(result);
    LoadScene(SCENE_GAME_RESULT());
}

void GameController::FillMatchRecord() {
    MatchRecorder& record = *matchRecorder;
    record.SetGameMode(TheLevel().gameMode);
    record.isClearWeek = TheLevel().IsClearWeek();
    record.isTryWeek = TheLevel().isTryWeek;
    record.score = score;
    record.perfectCount = perfectCount;
    record.goodCount = goodCount;
    record.coolCount = coolCount;
    record.missCount = missCount;
    record.accuracy = GetAccuracy();
    record.rating = GetTopPercent();
    record.date = GameClock::Now();
}

void GameController::WriteMatchResult(GameResultType result) {
    FillMatchRecord();
    matchRecorder->isWin = result == GameResultType::WIN;
    DataTransaction& data = DataTransaction::Instance();
    data.gameResult = result;
    data.perfectCount = perfectCount;
    data.goodCount = goodCount;
    data.coolCount = coolCount;
    data.badCount = badCount;
    data.missCount = missCount;
    data.gameAccuracy = GetAccuracy();
    data.topPercent = GetTopPercent();
    data.ratingFC = GetRatingFC();
    data.matchRecorder = matchRecorder;
    GrantCoinBonus(result);
    SubmitPlayerPP(result);
}

void GameController::RecordAndPushFinishedMatch() {
    FillMatchRecord();
    PushFinishedGameActivity();
}

void GameController::PushFinishedGameActivity() {
    LogInfo("PushFinishedGameActivity: {}", matchRecorder->ToString());
    GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedGameActivity>(matchRecorder));
}

void GameController::PushLostMatchActivity() {
    FillMatchRecord();
    matchRecorder->isWin = false;
    GameActivityCenter::Instance().PushActivity(std::make_shared<LostGameActivity>(matchRecorder));
}

// ---- what a run earns

void GameController::GrantCoinBonus(GameResultType result) {
    if (GameConfig::IS_COIN_SYSTEM_ENABLED == 0) return;
    const bool countsForNothing = TheLevel().isBotPlay || TheLevel().IsPracticeMode();
    const int coins = countsForNothing ? 0 : ComputeCoinBonus(result);
    DataTransaction::Instance().coinBonus = coins;
    PlayerDataStore::AddCoins(coins);
}

int GameController::ComputeCoinBonus(GameResultType result) {
    const SongPtr song = TheLevel().GetCurrentSong();
    if (result != GameResultType::WIN || !song) return 0;
    const int own = song->GetCoinBonus(TheLevel().gameDifficultMode);
    return own == -1 ? GetDefaultCoinReward(TheLevel().gameDifficultMode) : own;
}

int GameController::GetDefaultCoinReward(DifficultMode difficulty) const {
    switch (difficulty) {
    case DifficultMode::easy: return GameConfig::NUM_COIN_BONUS_EACH_SONG_EASY;
    case DifficultMode::hard: return GameConfig::NUM_COIN_BONUS_EACH_SONG_HARD;
    case DifficultMode::hell: return GameConfig::NUM_COIN_BONUS_EACH_SONG_HELL;
    default: return GameConfig::NUM_COIN_BONUS_EACH_SONG;
    }
}

// The fastest that the song can be played: on hell, with the boost.
static float GetMaxSpeedRatio(const Song& song, const LevelData& chart) {
    const float usual = GameConfig::DEFAULT_BOX_SPEED;
    const float fastest = (usual + chart.offsetSpeed) * song.speedMultipleHell * GameConfig::BOOST_SPEED_UP_RATE;
    return std::trunc(std::max(fastest / usual, float(GameConfig::HELL_MODE_MIN_SPEED)) * 10) / 10;
}

void GameController::SubmitPlayerPP(GameResultType result) {
    int& pp = DataTransaction::Instance().playerPP;
    pp = 0;
    const SongPtr song = TheLevel().GetCurrentSong();
    const bool counts = result == GameResultType::WIN && song && songID != Song::TutorialId && !TheLevel().isBotPlay &&
                        PlayerPPSystem::IsRankingEnabled() &&
                        StorageRegistry::Instance().GetPlayerStorage().HasPlayerName() &&
                        PlayerPPSystem::IsRankedGameMode(TheLevel().gameMode) &&
                        GetTopPercent() <= GameConfig::TOP_PERCENT_PLAYER_CAN_SUBMIT_PP;
    if (!counts) return;
    const LevelData& chart = *musicController->levelData;
    const int most =
        song->maxPP
            ? song->maxPP
            : PlayerPPSystem::CalculateMaxPP(musicController->GetTotalTimePlay(), GetMaxSpeedRatio(*song, chart),
                                             chart.CalculateAvarageTimeBetweenTwoNote(), song->specialMaxPPBonus);
    const int mostHere = int(PlayerPPSystem::GetDifficultyPPRatio(TheLevel().gameDifficultMode) * most);
    pp = playerPPSystem.CalculatePlayerPP(GetAccuracy(), mostHere);
    if (PlayerPPSystem::UpdateBestPP(songID, pp)) playerPPSystem.onNewBest.Invoke(pp, mostHere);
}

// ---- the health is gone

void GameController::PreGameOver() {
    const bool isStoryTutorial = songID == Song::TutorialId && TheLevel().IsStoryMode();
    if (isStoryTutorial || !(isPlaying() || gameState == GameState::PAUSE_TUTORIAL)) return;
    gameState = GameState::GAME_OVER;
    musicController->PauseMusic();
    PauseFilms();
    Report("Fail");
    The<Device>().Pulse();
    if (!PreGameOverController::ins) return StartLoseSequence();
    Delayed(this, float(The<Clock>().delta),
            [this] { PreGameOverController::ins->Show([this] { StartLoseSequence(); }); });
}

void GameController::StartLoseSequence() {
    if (healthBar) healthBar->UpdateBar();
    EndFirstTutorial(mapData->listLoseAnimation, "maps/TutorialLoseDialogCanvas");
    ShowThen(mapData->listLoseAnimation, [this] { ShowGameOverScreen(); });
}

void GameController::ShowGameOverScreen() {
    if (isLeavingToHome) return LoadScene(SCENE_HOME);
    gameState = GameState::GAME_OVER;
    FocusCharacter(nullptr);
    AdsManager::showBannerView(false);
    if (gameUI) gameUI->ShowGameOverScreen(mapData->animCustomGameOver.Get());
    else CheckAndShowRevivalPopup();
}

void GameController::CheckAndShowRevivalPopup() {
    const bool mayRevive = TheLevel().IsPracticeMode() || TheLevel().numRevival < GameConfig::NUMBER_REVIVAL_TIME;
    if (mayRevive && gameUI) gameUI->ShowReplayScreen();
    else gameOver();
}

void GameController::Revival(bool halfHealth) {
    if (gameState != GameState::GAME_OVER) return;
    ++TheLevel().numRevival;
    if (healthBar) healthBar->SetPlayerHealth(halfHealth ? healthBar->MAX_HEALTH / 2 : healthBar->MAX_HEALTH);
    if (PlayerHealth2::ins) PlayerHealth2::ins->RecoverFull();
    GoOnAfterRollBack();
}

void GameController::ResumeGameAndGetReward() {
    if (gameState != GameState::PAUSE) return;
    if (LuckyItemManager::ins) LuckyItemManager::ins->GenerateLuckyStar();
    canTouchedNote = true;
    GoOnAfterRollBack();
}

void GameController::GoOnAfterRollBack() {
    gameState = GameState::PREPARING;
    RollBack(GameConfig::TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
    Delayed(this, revivalDelay, [this] {
        if (gameState == GameState::PREPARING) startGame();
    });
}

void GameController::gameOver() {
    TheLevel().AddScore(score, false);
    BoostState::ClearActiveBoosts();
    GoToResultScreen(GameResultType::LOSE);
}

// ---- leaving

void GameController::NextLevel() {
    if (isLoadingScene) return; // pressed twice
    Report("Complete");
    LeaveFor(TheLevel().NextSong());
}

void GameController::LeaveFor(SongPtr next) {
    gameState = GameState::PRE_GAME_OVER;
    AudioManager2::Instance().PlaySFX("confirmMenu");
    if (!next) return GoToHome();
    StartRoutine(LoadSongSceneRoutine(PrepareNextSong(next, TheLevel().gameMode)));
}

void GameController::OnBtnNextClick() {
    if (gameUI && TheLevel().IsClearWeek()) gameUI->ShowWeekClearScreen();
    else NextLevel();
}

void GameController::OnBtnClearWeekClick() {
    TheLevel().ClearWeek();
    NextLevel();
}

void GameController::StartLoadNextLevel() {
    if (!nextSceneLoad) LoadAhead(TheLevel().GetSceneGameName());
}

void GameController::ReplayLevel() {
    gameState = GameState::PRE_GAME_OVER;
    if (!TheLevel().ReplaySong()) return GoToHome();
    StartLoadNextLevel();
    StartRoutine(ShowAdsThenLeaveRoutine());
}

void GameController::PreviousLevel() {
    gameState = GameState::PRE_GAME_OVER;
    TheLevel().AddScore(score, false);
    if (!TheLevel().PreviousSong()) return GoToHome();
    StartLoadNextLevel();
    StartRoutine(ShowAdsThenLeaveRoutine());
}

Routine GameController::ShowAdsThenLeaveRoutine() {
    LoadingScreen::Show();
    co_yield WaitSeconds(GameConfig::ANIM_TIME);
    AudioManager2::Instance().StopBGM();
    AdsManager::ShowAdsThen(true, {this, [this] { ActivateLoadedScene(); }});
}

void GameController::ReloadScene() {
    AudioManager2::Instance().StopBGM();
    ChangeScene(TheLevel().GetSceneGameName());
}

void GameController::GoToHome() {
    if (std::exchange(isLoadingScene, true)) return;
    AudioManager2::Instance().StopBGM();
    SceneLoadingIcon::Instance().StartLoading();
    AdsManager::showBannerView(false);
    StartRoutine(LeaveWithAdRoutine(GetReturnSceneName()));
}

std::string GameController::GetReturnSceneName() const {
    return TheLevel().gameMode == GameMode::EventMode ? SCENE_EVENT_REGULAR : SCENE_MODE_SELECT();
}

Routine GameController::LeaveWithAdRoutine(std::string scene) {
    co_yield WaitRealSeconds(SceneLoadingIcon::Instance().animTime);
    AdsManager::ShowAdsThen(true, {this, [this, scene] { ChangeScene(scene); }});
}

// ---- for testers

void GameController::DebugGameOver() {
    if (PlayerDataStore::IsDebugMode && healthBar) healthBar->Decrease(999);
}

void GameController::DebugNextGame(int songIndex) { LeaveFor(TheLevel().GetSongByIndex(songIndex)); }

void GameController::DebugReplayAs(GameMode mode) {
    TheLevel().StartGame(mode, songID, false);
    ReplayLevel();
}

// ---- what can't be played

void GameController::OnDownloadSongFailed(const Song& song) {
    gameState = GameState::PRE_GAME_OVER;
    LogError("Map is not found from downloaded asset {}", song.id);
    LoadingScreen::Hide();
    DownloadSongFailPopup(song);
}

void GameController::Fail(const std::string& what) {
    if (gameState == GameState::PRE_GAME_OVER) return;
    gameState = GameState::PRE_GAME_OVER;
    LogError("{}", what);
    The<Analytics>().Note("DownloadSongFail:" + songID, 1);
    LoadingScreen::Hide();
    if (CommonPopup::ins) CommonPopup::ins->Show("", what, "OK", Callback<>(this, [this] { GoToHome(); }));
    else GoToHome();
}

}
