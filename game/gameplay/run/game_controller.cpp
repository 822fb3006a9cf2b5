// What a run does in each frame, and how its time is controlled: start, pause, skips and speed.
#include "game/gameplay/run/game_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/motion/animator.h"
#include "game/ads/ads_manager.h"
#include "game/ads/app_open_ads_manager.h"
#include "game/ads/banner_area.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_console.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/music/music_triggers.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

// Seconds until the music starts. Except after a pause, the notes already move during the last part of this time.
constexpr float countdownTime = 2;
constexpr float slowMotionScale = 0.5f;
constexpr float autoPlayExit = -2.85f; // world height at which notes disappear if the scene starts with AUTO_PLAY on

// ---- the scene begins

void GameController::Wake() {
    TheOne::Wake();
    if (PlayerDataStore::IsDebugMode) {
        DebugConsole::Instance().AddCommand(
            "dst", "Debug Skip Time", +[](float seconds) {
                if (THIS) THIS->SkipTime(seconds);
            });
    }
    if (LevelController::ins)
        DebugLog::Log("Time loaded scene game : {}", The<Clock>().Real() - TheLevel().timeStartLoadGame);
}

static void ListenToAds(GameController& run) {
    const auto onBannerSizeChanged = [&run] {
        run.LoadTapAreaPositionConfig();
        run.UpdateTapAreaPosition(0);
    };
    if (BannerArea::ins) BannerArea::ins->onSizeChanged.Add(&run, onBannerSizeChanged);
    if (!AppOpenAdsManager::ins) return;
    const auto wasPlaying = std::make_shared<bool>();
    AppOpenAdsManager::ins->onShow.Add(&run, [&run, wasPlaying] {
        *wasPlaying = run.isPlaying();
        if (*wasPlaying) run.PauseGame();
    });
    AppOpenAdsManager::ins->onOver.Add(&run, [&run, wasPlaying] {
        if (*wasPlaying) run.ResumeGame();
    });
}

// Doesn't call SceneController::Start, which would hide the loading screen before the stage is loaded.
void GameController::Start() {
    const SongPtr song = LevelController::ins->GetCurrentSong();
    if (!song) return Fail("There is no song to play");
    songID = song->id;
    matchRecorder = CreateMatchRecorder(*song);

    authoredCameraSize = mainCamera->size;
    if (mapCamera) authoredMapCameraSize = mapCamera->size;
    if (GameConfig::AUTO_PLAY && bottom1Transform) bottom1Transform->position.y = autoPlayExit;
    LoadTapAreaPositionConfig();
    defaultBoxSpeed = GameConfig::DEFAULT_BOX_SPEED;
    LoadNoteTimeDelayConfig();

    musicController->onReady.Add(this, [this] { startGame(); });
    musicController->onFailed.Add(this, [this](const std::string& what) {
        LogError("{}", what);
        Fail(Translate("This song can't be played: something is wrong with its files."));
    });
    if (Vesk::EventHandler::ins) {
        Vesk::EventHandler::ins->onMusicEvent.Add(this, [this](const Vesk::NoteEventItem& item) { HandleEvent(item); });
    }
    LevelController::ins->onLevelChanged.Add(this, [this] { ReloadScene(); });
    The<Renderer>().onResize.Add(this, [this] { OnResize(); });
    The<SoundDevice>().onDeviceChanged.Add(this, [this] { OnAudioConfigurationChanged(); });
    ListenToAds(*this);

    AudioManager2::Instance().StopBGM(); // the menu's music; a stage can start with its own
    AssetDeliveryDownload::UnloadAllCurrentAssets(*song);
    AnalyticsEventHub::GameEvents.OnLevelStart(ProgressionName());
    initGame(song);
    if (gameUI) gameUI->UpdateScoreInfo();
}

void GameController::Gone() {
    The<Tweens>().Kill(this);
    The<Input>().SetLanePlaces({});
    The<Clock>().scale = 1;
    if (!hasPlayedBefore && !HasPlayedNotes() && LevelController::ins) {
        LevelController::ins->RestoreOneTimeChoices();
        if (hasLuckyStarAppeared) BoostState::isLuckyStarActive = true;
    }
    EndPlay();
}

// A song played by the bot doesn't count, so it uses up no boosts.
bool GameController::HasPlayedNotes() const {
    const bool isListening = LevelController::ins && LevelController::ins->isBotPlay;
    return TotalNote() > 0 && !isListening;
}

// Boosts that have no effect in this mode are kept for another song. The lucky star isn't listed here, because it is
// used up as soon as it appears.
static void SpendBoosts() {
    if (!LevelController::ins) return BoostState::ClearActiveBoosts(); // the game is being closed
    for (const auto boost : {BoostState::Health, BoostState::SpeedDown, BoostState::SpeedUp, BoostState::GhostTap})
        if (BoostState::IsUsable(boost)) BoostState::Flag(boost) = false;
}

// Ends what applies to this play only, such as auto-play. Boosts are kept if no note was hit or missed.
void GameController::EndPlay() {
    if (hasPlayedBefore || HasPlayedNotes()) SpendBoosts();
    GameConfig::AUTO_PLAY = AutoPlaySkill::TRIGGERED_AUTO_PLAY = false;
    PlayerDataStore::IsFirstTutorialPlay = false;
}

// ---- leaving

void GameController::StopSong() { gameState = GameState::PRE_GAME_OVER; }

bool GameController::ShowWeekClearPanel() {
    if (gameUI) gameUI->ShowWeekClearScreen();
    return bool(gameUI);
}

void GameController::NextLevel() {
    if (!IsLeaving()) AnalyticsEventHub::GameEvents.OnLevelComplete(ProgressionName(), score);
    SongSceneController::NextLevel();
}

void GameController::PreviousLevel() {
    if (IsLeaving()) return;
    TheLevel().AddScore(score, false);
    LeaveForSameSong(TheLevel().PreviousSong());
}

void GameController::ReloadScene() {
    AudioManager2::Instance().StopBGM();
    ChangeScene(TheLevel().GetSceneGameName());
}

// A player who gives up a song returns to the hub or the event, not to the list from which they chose the song.
std::string GameController::GetReturnSceneName() const {
    return TheLevel().gameMode == GameMode::EventMode ? SCENE_EVENT_REGULAR : SCENE_MODE_SELECT();
}

// ---- a frame

void GameController::Step() {
    const float passed = float(The<Clock>().delta);
    if (isPlaying()) {
        AdvanceTime();
        MoveNotes(passed);
        if (DataEventHandler::ins) DataEventHandler::ins->TriggerEvent(float(musicController->GetCurrentTimePlay()));
        if (musicController->CheckEndSong()) EndSong();
        else SwingFocus(passed);
    }
    PlayNotes();
    if (isPlaying()) voices.Step(*mapData, *musicController);
    else voices.Pause();
}

void GameController::LateStep() {
    if (isPlaying() || gameState == GameState::PAUSE_TUTORIAL) FollowFocusObject(float(The<Clock>().delta));
}

// Before the music starts, the clock counts up to its beginning. Then the music sets the time. In slow motion, the
// notes fall behind the music.
void GameController::AdvanceTime() {
    const Clock& frame = The<Clock>();
    preRollRemaining -= float(frame.delta);
    const double sound = musicController->GetCurrentTimePlay();
    if (!musicController->IsPlaying()) return clock.SetTo(sound - std::max(preRollRemaining, 0.0f));

    const double before = clock.time;
    clock.Follow(sound, frame.unscaledDelta * gameSpeed);
    if (frame.scale < gameSpeed) scrollLag += (clock.time - before) * (1 - frame.scale / gameSpeed);
}

// ---- start

void GameController::startGame() {
    if (IsOver() || show.IsRunning() || !musicController->canStartGame) return;
    hasStarted = true;
    BeginCountdown(false);
}

void GameController::StopMusicAndRestart() {
    AudioManager2::Instance().StopBGM();
    if (!hasStarted) startGame();
}

void GameController::BeginCountdown(bool isResume) {
    countdownRoutine.Stop();
    countdownRoutine = StartRoutine(StartCountdownRoutine(isResume));
}

Routine GameController::StartCountdownRoutine(bool isResume) {
    co_yield FrameEnd();
    if (gameUI) gameUI->StartGameCount();
    StartRoutine(StartZoomRoutine());
    // Slow notes can travel for longer than the countdown, so the difference may be negative.
    co_yield CountdownThenPlayRoutine(isResume ? countdownTime : std::abs(countdownTime - timeMoving));
}

Routine GameController::CountdownThenPlayRoutine(float wait) {
    co_yield WaitSeconds(wait);
    co_yield Until{[this] { return isLevelLoaded; }};
    if (gameState != GameState::PREPARING) co_return; // paused or left in the meantime
    if (gameUI) gameUI->EndAnimation();
    ShowTapAreas();
    if (!std::exchange(haveNotesMoved, true)) {
        preRollRemaining = timeMoving;
        if (const float start = musicController->currentSong->startTime; start > 0) SkipTime(start);
    }
    gameState = GameState::PLAYING;
    co_yield PlayRoutine();
}

Routine GameController::PlayRoutine() {
    co_yield Until{[this] { return preRollRemaining <= 0 || !isPlaying(); }};
    if (!isPlaying()) co_return; // paused in the meantime
    musicController->PlayMusic();
    ResumeMapMedia();
}

// ---- pause

void GameController::PauseGame() {
    if (IsOver()) return;
    if (gameState != GameState::PAUSE_TUTORIAL) gameState = GameState::PAUSE;
    musicController->PauseMusic();
    canTouchedNote = false;
    if (!mapData) return;
    PauseFilms();
    for (Animator* animator : mapData->object->GetAllBelow<Animator>()) {
        const auto known =
            std::ranges::find(pausedAnimatorSpeeds, Ref(animator), &std::pair<Ref<Animator>, float>::first);
        if (known == pausedAnimatorSpeeds.end()) pausedAnimatorSpeeds.push_back({animator, animator->speed});
        animator->speed = 0;
    }
}

void GameController::PauseFilms() {
    for (VideoPlayer* film : mapData->object->GetAllBelow<VideoPlayer>()) film->Pause();
}

void GameController::ResumeGame() {
    if (IsOver()) return;
    canTouchedNote = true;
    if (gameState == GameState::PAUSE_TUTORIAL) return ResumeMapMedia();
    gameState = GameState::PREPARING;
    if (hasStarted) BeginCountdown(haveNotesMoved);
    else startGame();
    AdsManager::hideBannerView(false);
}

void GameController::ResumeMapMedia() {
    if (BoostState::isLuckyStarActive && LuckyItemManager::ins && !TheLevel().isBotPlay) { // the bot can't tap a star
        LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
        BoostState::isLuckyStarActive = false;
        hasLuckyStarAppeared = true;
    }
    if (!mapData) return;
    for (VideoPlayer* film : mapData->object->GetAllBelow<VideoPlayer>()) film->Play();
    ResumeAnimators();
}

void GameController::ResumeAnimators() {
    for (auto& [animator, speed] : pausedAnimatorSpeeds) {
        if (animator) animator->speed = speed;
    }
    pausedAnimatorSpeeds.clear();
}

void GameController::PauseTutorial() {
    if (!isPlaying()) return;
    gameState = GameState::PAUSE_TUTORIAL;
    musicController->PauseMusic();
}

// Pauses the song and goes back to the time of the note, so that a touch is on time now.
void GameController::WaitFor(const BoxBase& box) {
    PauseTutorial();
    JumpTo(box.boxBaseData->start_time + GetBoxTimeOffset());
}

void GameController::JumpTo(double time) {
    preRollRemaining = 0;
    musicController->SetTimePlayMusic(time);
    clock.SetTo(time);
    PlaceNotes();
}

void GameController::ResumeTutorial() {
    if (gameState != GameState::PAUSE_TUTORIAL) return;
    gameState = GameState::PLAYING;
    if (preRollRemaining > 0) countdownRoutine = StartRoutine(PlayRoutine());
    else musicController->PlayMusic();
}

// ---- jumps in time

void GameController::SkipTime(float seconds) {
    const float to = float(musicController->GetCurrentTimePlay()) + seconds;
    musicController->SetTimePlayMusic(to);
    musicController->SkipNoteToTime(to);
    ClearNotes();
    clock.SetTo(to - std::max(preRollRemaining, 0.0f));
    ResumeTutorial(); // the note that the song waited for is gone
    FastForward(to);
}

static std::vector<TimeMusicTrigger*> TriggersInOrder() {
    auto triggers = The<Game>().FindAll<TimeMusicTrigger>();
    std::ranges::stable_sort(triggers, {}, &TimeMusicTrigger::timeTrigger);
    return triggers;
}

void GameController::SeekToTime(float time) {
    musicController->SetTimePlayMusic(time);
    musicController->DebugSeekNoteToTime(time);
    ClearNotes();
    passedNoteCount = 0;
    clock.SetTo(time - std::max(preRollRemaining, 0.0f));
    ResumeTutorial();
    // All triggers up to this time fire again, so that the stage looks as if the song had been played until here.
    for (TimeMusicTrigger* trigger : TriggersInOrder()) trigger->DebugCheckAndTrigger(0);
    FastForward(time);
}

// Keeps the order of triggers and events, because a later one may undo what an earlier one did.
void GameController::FastForward(float to) {
    const auto raiseEvents = [](float time) {
        if (DataEventHandler::ins) DataEventHandler::ins->TriggerEvent(time);
    };
    for (TimeMusicTrigger* trigger : TriggersInOrder()) {
        raiseEvents(std::min(trigger->timeTrigger, to));
        if (trigger->IsOn()) trigger->CheckAndTrigger(to); // an earlier one may have switched it off
    }
    raiseEvents(to);
}

void GameController::RollBack(float seconds) {
    const double to = std::max(musicController->GetCurrentTimePlay() - seconds, 0.0);
    musicController->SetTimePlayMusic(to);
    preRollRemaining = timeMoving;
    clock.SetTo(to - timeMoving);
    PlaceNotes();
    undyingUntil = float(to) + GameConfig::TIME_UNDYING_AFTER_REVIVAL;
}

// If the new delay makes notes come earlier, the song goes back by the difference. So the notes stay where they are,
// and the player doesn't miss those that are close. If it makes them come later while the tutorial waits for a note,
// the song goes forward, so that this note stays at its line, where it can be touched.
void GameController::LoadNoteTimeDelayConfig() {
    const float before = GetBoxTimeOffset();
    LaneGame::LoadNoteTimeDelayConfig();
    const float later = GetBoxTimeOffset() - before;
    const bool isWaiting = gameState == GameState::PAUSE_TUTORIAL;
    if ((later < 0 || (later > 0 && isWaiting)) && haveNotesMoved && preRollRemaining <= 0)
        JumpTo(std::max(musicController->GetCurrentTimePlay() + later, 0.0));
}

void GameController::ResetPlayState() {
    hasPlayedBefore |= HasPlayedNotes();
    static_cast<RunCounts&>(*this) = {};
    ClearNotes();
    haveNotesMoved = isFocusLocked = false;
    resetSpeed();
    PlayerDataStore::IncreasePlaySongCount();
}

// Called when the sound output changes, for example to headphones. Pauses the run and shows a message. Once that is
// closed, the run continues from a little earlier in the song.
void GameController::OnAudioConfigurationChanged() {
    if (!isPlaying()) return;
    musicController->PauseMusic();
    gameState = GameState::PREPARING;
    LoadNoteTimeDelayConfig();
    RollBack(GameConfig::TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
    if (!CommonPopup::ins) return startGame();
    CommonPopup::ins->Show("", Translate("You have just changed audio device output, please wait a moment to continue"),
                           Translate("OK"), {this, [this] {
                                                 if (gameState == GameState::PREPARING) startGame();
                                             }});
}

// ---- speed

bool GameController::changeGameSpeed(float speed) {
    if (speed <= 0 || speed == gameSpeed) return false;
    gameSpeed = The<Clock>().scale = speed;
    musicController->musicPlayer->ChangePlaybackSpeed(speed);
    return true;
}

void GameController::StartSlowMotion() { The<Clock>().scale = slowMotionScale; }

void GameController::FinishSlowMotion() { The<Clock>().scale = gameSpeed; }

void GameController::SetSlowMotionInTime(float seconds) {
    StartSlowMotion();
    Delayed(this, seconds, [this] { FinishSlowMotion(); });
}

// ---- for testers

void GameController::DebugGameOver() {
    if (PlayerDataStore::IsDebugMode && healthBar) healthBar->Decrease(999);
}

void GameController::DebugNextGame(int songIndex) { LeaveFor(TheLevel().GetSongByIndex(songIndex)); }

void GameController::DebugReplayAs(GameMode mode) {
    TheLevel().StartGame(mode, songID, false);
    SetScreenOrientation(TheLevel().GetSceneGameName());
    ReplayLevel();
}

REGISTER(GameController)

}
