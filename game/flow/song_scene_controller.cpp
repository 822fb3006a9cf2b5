#include "game/flow/song_scene_controller.h"
#include "engine/base/register.h"
#include "engine/store/read_ahead.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/flow/mode_select_controller.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"

namespace turnsong {

static Routine WaitThen(float seconds, std::function<void()> goOn) {
    co_yield WaitRealSeconds(seconds);
    goOn();
}

void SongSceneController::LeaveAfter(float seconds, void (SongSceneController::*way)()) {
    if (std::exchange(isLoadingScene, true)) return;
    StartRoutine(WaitThen(seconds, [this, way] {
        isLoadingScene = false;
        (this->*way)();
    }));
}

// ---- to another song

void SongSceneController::OnBtnNextClick() {
    if (!TheLevel().IsClearWeek() || !ShowWeekClearPanel()) NextLevel();
}

void SongSceneController::OnBtnClearWeekClick() {
    if (IsLeaving()) return;
    TheLevel().ClearWeek();
    NextLevel();
}

void SongSceneController::NextLevel() {
    if (IsLeaving()) return;
    LeaveFor(ModeOf(TheLevel().gameMode).isCharacterTest ? nullptr : TheLevel().NextSong());
}

GameMode SongSceneController::ModeFor(const Song& song) {
    const GameMode mode = TheLevel().gameMode;
    const bool hasMode = mode != GameMode::FreePlayNoteUp || song.IsNoteUpUnlocked(GameMode::FreePlay);
    return hasMode ? mode : GameMode::FreePlay;
}

static SongStart StartOf(const SongPtr& song) {
    const LevelController& level = TheLevel();
    return {.song = song,
            .mode = SongSceneController::ModeFor(*song),
            .play = {.isTryWeek = level.IsStoryMode() && level.isTryWeek, .ownDifficulty = level.ownDifficulty},
            .isContinueGame = level.IsStoryMode(),
            .isShowShortAds = true};
}

void SongSceneController::LeaveFor(SongPtr next) {
    StopSong();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    if (next) StartRoutine(LoadSongSceneRoutine(StartOf(next)));
    else GoToHome();
}

// ---- to the same song

void SongSceneController::ReplayLevel() {
    if (!IsLeaving()) LeaveForSameSong(TheLevel().ReplaySong());
}

void SongSceneController::LeaveForSameSong(SongPtr song) {
    StopSong();
    if (!song) return GoToHome();
    isLoadingScene = true;
    StartLoadNextLevel();
    StartRoutine(EnterSameSongRoutine());
}

void SongSceneController::StartLoadNextLevel() {
    if (!nextSceneLoad) LoadAhead(TheLevel().GetSceneGameName());
}

Routine SongSceneController::EnterSameSongRoutine() {
    LoadingScreen::Show();
    co_yield WaitRealSeconds(GameConfig::ANIM_TIME);
    AudioManager2::Instance().StopBGM();
    if (TheLevel().IsPracticeMode()) EnterNextLevel();
    else AdsManager::ShowAdsThen(true, {this, [this] { EnterNextLevel(); }});
}

std::string SongSceneController::ProgressionName() {
    const std::string song = "song_index_" + std::to_string(TheLevel().currentSongId);
    const GameMode mode = TheLevel().gameMode;
    return mode == GameMode::CharacterTest ? song : NameOf(mode) + "_" + song;
}

// ---- home

void SongSceneController::GoToHome() {
    if (std::exchange(isLoadingScene, true)) return;
    AudioManager2::Instance().StopBGM();
    SceneLoadingIcon::Instance().StartLoading();
    AdsManager::showBannerView(false);
    const bool isHubAsked = !ModeSelectController::preSubscene.empty(); // a certain page of the hub was requested
    StartRoutine(GoToHomeRoutine(isHubAsked ? SCENE_MODE_SELECT() : GetReturnSceneName()));
}

Routine SongSceneController::GoToHomeRoutine(std::string scene) {
    const auto files = std::make_shared<ReadAhead>("scenes/" + scene);
    co_yield WaitRealSeconds(SceneLoadingIcon::Instance().animTime);
    TheLevel().OpenWeeksAfterCompleted();
    if (ModeOf(TheLevel().gameMode).songs != SongChoice::OfEvent) TheLevel().eventId.clear();
    AdsManager::ShowAdsThen(true, {this, [this, scene, files] { ChangeScene(scene); }});
}

std::string SongSceneController::GetReturnSceneName() const {
    return ConfiguredScenes::Get().HomeOf(TheLevel().gameMode);
}

REGISTER(SongSceneController)

}
