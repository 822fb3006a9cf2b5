#include "game/modes/hop/plinkaro_game_controller.h"
#include "engine/base/register.h"
#include "engine/draw/particles.h"
#include "engine/video/video.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/cosmetics/skill_container_controller.h"
#include "game/gameplay/music/music_triggers.h"
#include "game/gameplay/rules/lucky_item_manager.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/modes/hop/plinkaro_game_manager.h"
#include "game/modes/hop/plinkaro_game_ui.h"
#include "game/modes/hop/songs_with_stars.h"
#include "game/progression/record/data_transaction.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

constexpr float stageGrowth = 1.3f;  // scale of the stage, which is seen from farther away than in other modes
constexpr float stageFloor = -1.65f; // height on the stage that is placed at the horizon, in units
constexpr float feet = -0.8f, stageHalf = 6.4f; // units: height of the singers' feet, and half the width of a stage
constexpr float usualAspect = 9 / 16.0f;
// If the aspect ratio is at least wideAspect, overSingers are beside the road, at besideRoad times the screen's width
constexpr float wideAspect = 1.5f, besideRoad = 0.8f;
constexpr int missDamage = 2;       // factor for the default damage, so that a player who hardly moves loses
constexpr float wordsHeight = 0.5f; // how far above the horizon judgement texts are, in units, to keep the road clear
constexpr float wordsScale = 0.7f;

PlinkaroGameManager& PlinkaroGameController::Manager() const { return *PlinkaroGameManager::ins; }

// ---- load

void PlinkaroGameController::Start() {
    if (TheLevel().gameMode != GameMode::Challenge) TheLevel().gameMode = GameMode::PlinkaroFreePlay;
    authoredFieldOfView = roadCamera->fieldOfView;
    if (mapCamera) authoredStageSize = mapCamera->size;
    GameController::Start();
}

void PlinkaroGameController::StartIntroAnimations() {
    ClearStartEndAnimations();
    GameController::StartIntroAnimations();
}

void PlinkaroGameController::ApplyDifficultyConfig() {
    GameController::ApplyDifficultyConfig();
    tuning.damageReceivedWhenMissNote = float(missDamage * GameConfig::HEALTH_DESCREASE_AMOUNT);
}

// Called before the countdown, which is shown over the finished road.
void PlinkaroGameController::EmptyHook() {
    background->scale = background->scale * stageGrowth;
    bonusTextScale = bonusTextScale * wordsScale;
    ApplyMapMasking();
    mapData->onSingerChanged.Add(this, [this] { ApplyMapMasking(); }); // a new singer or stage isn't masked yet
    IgnoreNoteEventsGeneration();
    isMustHit = true;
    if (TheLevel().isSwapCharacter != isDataSwap) Music().Tiles().SwapData();
    if (!Music().Tiles().HasTiles(isMustHit)) return Fail(Translate("There are no notes for this side"));
    BeginRoad();
}

void PlinkaroGameController::BeginRoad() {
    const float start = std::max(musicController->currentSong->startTime, 0.0f);
    Manager().player->ChangeSpeed();
    Music().DebugSeekNoteToTime(start);
    Manager().InitGame(start);
}

// Shows the stage only above the horizon. Texts of the stage are on canvases, which stay visible everywhere.
void PlinkaroGameController::ApplyMapMasking() {
    for (Drawable* part : background->GetAllBelow<Drawable>(true))
        if (dynamic_cast<Sprite*>(part) || dynamic_cast<Particles*>(part)) part->masking = Masking::Inside;
    for (VideoPlayer* film : background->GetAllBelow<VideoPlayer>(true))
        for (Drawable* part : film->object->GetAllBelow<Drawable>(true)) part->object->layer = LayerNamed("LuckyStar");
}

// Whether the stage can change during the song in ways that Restart can't undo: singers who come or go, or calls that
// chart events and time triggers make. Camera movements are no problem.
static bool ChangesForGood(const MapData& stage) {
    const auto isLasting = [](const Vesk::NoteEventItem& event) {
        return event.triggerType == Vesk::NoteEventTriggerType::Change_Character || !event.onTrigger.calls.empty();
    };
    return stage.object->Get<AllModLoader>() || The<Game>().Find<TimeMusicTrigger>(true) ||
           (DataEventHandler::ins && std::ranges::any_of(DataEventHandler::ins->listNoteEvents, isLasting));
}

void PlinkaroGameController::Restart() {
    if (!isLevelLoaded) return; // the song is still loading
    if (ChangesForGood(*mapData)) return ReplayLevel();
    EndPlay();
    for (auto* skill : The<Game>().FindAll<SkillItemController>()) skill->MakeReady();
    TheLevel().numRevival = TheLevel().currentScore = 0;
    matchRecorder = CreateMatchRecorder(*TheLevel().GetCurrentSong());
    playerPPSystem = {};
    undyingUntil = 0;
    ResetPlayState();
    OnUpdateAccuracy();
    ResumeAnimators(); // otherwise singers would keep their last pose until the music starts
    if (mapData->myPlayer) mapData->myPlayer->LetGo();
    if (healthBar) healthBar->Reset(*mapData, tuning.maxHealth);
    BeginRoad();
    for (VideoPlayer* film : mapData->object->GetAllBelow<VideoPlayer>()) film->SetTime(0);
    JumpTo(0); // the song skips to its `startTime` at the end of the countdown
    if (DataEventHandler::ins) DataEventHandler::ins->Restart();
    SetCameraZoom(1, 0);
    SetMapZoom(0, 0);
    if (gameUI) gameUI->UpdateScoreInfo();
}

// ---- the screen

float PlinkaroGameController::Horizon() const {
    return std::tan(Radians(roadCamera->object->rotation.x)) / roadCamera->HalfHeight();
}

// All phones show the same width of road and stage. A wide screen shows more of both, up to the width of a stage, and
// the singers stand right on the horizon.
void PlinkaroGameController::FitCamerasToScreen() {
    FitCamerasTo(usualAspect);
    const Vec2 view = mainCamera->WorldView().Size();
    const float taller = std::max(1.0f, usualAspect / (view.x / view.y));
    const float half = std::tan(Radians(authoredFieldOfView / 2)) * taller;
    roadCamera->fieldOfView = std::atan(half) * 360 / std::numbers::pi_v<float>;
    const Vec2 place = view.x / view.y < wideAspect ? Vec2(0.5f, 1) : Vec2(besideRoad, (1 + Horizon()) / 2);
    for (const auto& part : overSingers) part->anchorMin = part->anchorMax = place;
    if (!mapCamera) return;
    const float widest = stageHalf / (view.x / view.y);
    mapCameraSize = mapCamera->size = std::min(authoredStageSize * taller, widest);
    const float floor = widest < stageHalf ? feet : stageFloor;
    mapCamera->object->position.y = floor - Horizon() * mapCameraSize;
    if (horizon) horizon->object->position.y = floor + horizon->size.y / 2;
}

void PlinkaroGameController::OnScreenSizeChange(float factor) {
    if (!background) return;
    background->scale = background->scale * factor;
    background->position = background->position * factor;
}

Vec3 PlinkaroGameController::BonusTextPlace() const { return {0, Horizon() * mainCamera->size + wordsHeight, 0}; }

// ---- a frame

void PlinkaroGameController::MoveNotes(float seconds) {
    SingOpponent();
    Manager().player->Run(SongTime(), seconds);
}

void PlinkaroGameController::PlayNotes() {
    ClearTouchBlockers();
    if (!isPlaying() || !Manager().display) return;
    const Song& song = *musicController->currentSong;
    const float length = song.endTime - song.startTime;
    if (length > 0) Manager().display->UpdateProgressStar(Clamp01(float(clock.time - song.startTime) / length));
}

void PlinkaroGameController::SingOpponent() {
    TileNode* tile = GetOpNoteByTime(float(SongTime()), isMustHit);
    if (!tile) return;
    SingTile(*tile, false);
    PlayCharacterSing(tile->noteId, false);
    TruePressButton(true);
    OnBoxTriggerPrefectLine(*tile);
}

void PlinkaroGameController::SingTile(const TileNode& tile, bool isMine) {
    if (!tile.IsLong()) PlayCharacterSing(tile.noteId, isMine);
    else if (!tile.isContinuation) PlayCharacterSingLongStart(tile.noteId, isMine);
    else if (tile.isLastPiece) PlayCharacterSingLongEnd(tile.noteId, isMine);
}

void PlinkaroGameController::Show(void (Character::*what)(int), int noteId, bool isMine) {
    const Ref<Character>& singer = isMine ? mapData->myPlayer : mapData->opPlayer;
    if (singer) ((*singer).*what)(noteId);
}

// The camera turns to the next singer with the last tile of the current one, but not too often.
void PlinkaroGameController::OnBoxTriggerPrefectLine(TileNode& tile) {
    if (std::exchange(tile.isFocusHandled, true)) return;
    const float now = float(The<Clock>().game - The<Clock>().sceneStart);
    const bool mayChange = now - lastFocusChangeTime > GameConfig::MIN_TIME_CHANGE_FOCUS;
    const bool isLastOfSide = tile.next && tile.next->mustHit != tile.mustHit;
    const bool isSwitch = !tile.previous || (isLastOfSide && mayChange);
    const bool isMine = (isSwitch && tile.next ? tile.next->mustHit : tile.mustHit) == isMustHit;
    if (!isSwitch && (isFocusOnOpponent != isMine || !mayChange)) return;
    const auto singers = isMine ? mapData->GetMyPlayer(tile.noteTag) : mapData->GetOpPlayer(tile.noteTag);
    isFocusOnOpponent = !isMine;
    lastFocusChangeTime = now;
    if (!singers.empty()) FocusCharacter(singers.front().Get());
}

void PlinkaroGameController::MissPressButton(int noteId, bool) {
    if (auto& last = PreGameOverController::ins) {
        last->gameOverReason = GameOverReason::WRONG_NOTE;
        last->wrongTouchedLane = noteId % 4;
    }
    if (LuckyItemManager::ins && LuckyItemManager::ins->IsNotLoseHpWhenTouchWrong())
        return PlayCharacterMiss(noteId, true);
    const float damage = std::trunc(tuning.damageReceivedWhenMissNote);
    ApplyMissPenalty(noteId, damage > 0 ? damage : float(mapData->hpReduceWhenPressWrong), "");
}

// ---- jumps to another time

void PlinkaroGameController::GoTo(float time) {
    const double sound = std::max(time + GetBoxTimeOffset(), 0.0f);
    musicController->SetTimePlayMusic(sound);
    clock.SetTo(sound);
}

void PlinkaroGameController::LayRoad(float time) {
    Manager().levelGenerator->Init(time);
    Manager().player->Reset();
    Manager().view->Snap();
    if (isPlaying()) Manager().player->StartMoving();
}

void PlinkaroGameController::PauseGame() {
    const bool hasLeft = isPlaying(); // otherwise the flame already waits on its platform
    GameController::PauseGame();
    if (hasLeft) GoBack();
}

void PlinkaroGameController::GoBack() {
    GoTo(Manager().player->Revive());
    Manager().view->Snap();
}

void PlinkaroGameController::RollBack(float) {
    GoBack();
    undyingUntil = float(musicController->GetCurrentTimePlay()) + GameConfig::TIME_UNDYING_AFTER_REVIVAL;
}

void PlinkaroGameController::SkipTime(float seconds) {
    GameController::SkipTime(seconds);
    const float time = float(musicController->GetCurrentTimePlay());
    // When a song begins, it skips to its `startTime`, where the road already begins.
    if (Manager().levelGenerator->GetSpecificPlatform(0)->timePlay == time) return;
    Music().DebugSeekNoteToTime(time);
    LayRoad(time);
}

void PlinkaroGameController::SeekToTime(float time) {
    GameController::SeekToTime(time);
    LayRoad(time);
}

void PlinkaroGameController::ResumeMapMedia() {
    GameController::ResumeMapMedia();
    Manager().StartGame();
}

// ---- the end

void PlinkaroGameController::PreGameOver() {
    GameController::PreGameOver();
    if (gameState == GameState::GAME_OVER) Manager().player->StopMoving();
}

void PlinkaroGameController::KeepWin() {
    if (TheLevel().DoesResultCount() && !TheLevel().isOtherMusic)
        SongPlinkaro::KeepStars(*TheLevel().GetCurrentSong(), Manager().starCount);
    GameController::KeepWin();
}

void PlinkaroGameController::FinishSongAndWin() {
    Manager().player->StopMoving();
    GameController::FinishSongAndWin();
}

// Coin skills of singers don't count in this mode.
int PlinkaroGameController::ComputeCoinBonus(GameResultType result) {
    DataTransaction::Instance().xCoinTimes = 1;
    const SongPtr song = TheLevel().GetCurrentSong();
    if (result != GameResultType::WIN || !song) return 0;
    const int own = song->GetCoinBonus(TheLevel().gameDifficultMode);
    return own == -1 ? GameConfig::NUM_COIN_BONUS_EACH_SONG_PLINKARO : own;
}

REGISTER(PlinkaroGameController)

}
