#include "game/modes/duel/two_zorbel_game_controller.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/run/optional_notes.h"
#include "game/gameplay/run/tutorial_controller.h"
#include "game/modes/duel/two_zorbel_health_bar.h"
#include "game/modes/duel/upper_side.h"
#include "game/progression/achievements/achievement_event_handler.h"
#include "game/progression/record/data_transaction.h"

namespace turnsong {

// Distance of judgement texts from the screen's middle, in units. Farther out, they would cover the receptors.
constexpr float wordHeight = 2.2f;
constexpr float stageRise = 1.2f;   // how far the stage is raised, in units, so that the score covers no faces
constexpr float wideAspect = 1.25f; // smallest aspect ratio with room for singers beside the lanes
constexpr float besideLanes = 4.6f; // distance of a singer beside the lanes from the middle of the stage, in units
constexpr float stepTime = 0.5f;    // seconds for singers to move beside the lanes, or back

constexpr const char *lowerKeys = "ASDF", *upperKeys = "JKL;";

static bool HasBanner() { return GameConfig::ENABLE_BANNER_IN_TWO_ZORBEL >= 1; }

static void ShowBanner() {
    if (HasBanner()) AdsManager::showBannerView(false);
    else AdsManager::hideBannerView(true);
}

// ---- the two halves

void TwoZorbelGameController::ArrangeLines() {
    GameController::ArrangeLines();
    JudgementLine upper = lines[0];
    lines[0].touchesTo = std::nextafter(0.0f, -1.0f); // a touch exactly in the middle is the upper player's
    upper.isRising = true;
    upper.row = 1;
    upper.receptorRows = {1};
    upper.container = boxsContainer2;
    upper.lanes = defaulBoxPos2;
    upper.exit = bottom2Transform;
    upper.touchesFrom = 0;
    upper.touchesTo = std::numeric_limits<float>::infinity();
    lines.push_back(upper);
    for (ReceptorRow& row : rows)
        if (row.controller) row.controller->MoveLayersTo(99, 98);
}

int TwoZorbelGameController::ChooseLine(bool isPlayerNote) const {
    return isPlayerNote == TheLevel().isSelectPlayer1 ? 0 : 1;
}

bool TwoZorbelGameController::IsOpponents(const JudgementLine& line) const {
    return line.isRising == TheLevel().isSelectPlayer1;
}

void TwoZorbelGameController::LoadTapAreaPositionConfig() {
    tapArea2PositionY = HasBanner() ? GameConfig::TWO_ZORBEL_HAS_BANNER_LINE_POS_Y : GameConfig::TWO_ZORBEL_LINE_POS_Y;
    tapAreaPositionY = -tapArea2PositionY;
}

// The first row keeps the labels of its keys by itself, like everything that is attached to it.
void TwoZorbelGameController::ChangeTapArea(const Template& original) {
    GameController::ChangeTapArea(original);
    if (isLevelLoaded) TutorialController::ShowKeys(rows[1], upperKeys);
}

// Each row of receptors slides in from its own player's side.
void TwoZorbelGameController::ShowTapAreas() {
    const bool isHidden = !rows[1].area->IsActive();
    GameController::ShowTapAreas();
    if (isHidden) rows[1].area->position.y *= -1;
}

// Keeps all faces visible. On a wide screen the singers stand beside the lanes. Otherwise they are between the score
// and the upper receptors, and no larger than on a phone.
void TwoZorbelGameController::FitCamerasToScreen() {
    GameController::FitCamerasToScreen();
    if (!mapCamera) return;
    if (!IsWide()) {
        mapCameraSize = mapCamera->size = std::max(mapCameraSize, authoredMapCameraSize * background->scale.x);
        mapCamera->object->position.y = -stageRise;
    }
    PlaceSingers(0);
}

void TwoZorbelGameController::OnScreenSizeChange(float factor) {
    bottom2Transform->position = bottom2Transform->position * factor;
    spriteMask->object->position = spriteMask->object->position * factor;
    spriteMask->size = spriteMask->size * factor;
    GameController::OnScreenSizeChange(factor);
}

// Keys on the left of the keyboard play the lower half, those on the right the upper half. In both halves, the leftmost
// key plays the leftmost lane, because players at a keyboard both see the screen upright: see UpperSide.
std::vector<Vec2> TwoZorbelGameController::LaneKeyPlaces() const {
    std::vector<Vec2> places;
    for (float height : {-mainCamera->size / 4, mainCamera->size / 4})
        for (const auto& lane : defaulBoxPos) places.push_back({lane->WorldPosition().x, height});
    return places;
}

float TwoZorbelGameController::UsualSpeed() const { return GameConfig::TWO_ZORBEL_DEFAULT_BOX_SPEED; }

// ---- the singers

bool TwoZorbelGameController::IsWide() const {
    const Vec2 view = mainCamera->WorldView().Size();
    return view.x / view.y >= wideAspect;
}

void TwoZorbelGameController::FocusCharacter(Character* character) {
    GameController::FocusCharacter(IsWide() ? nullptr : character);
    PlaceSingers(stepTime);
}

// On a wide screen, singers stand beside the lanes while they sing. Before and after the song they talk in the middle,
// where their words appear.
void TwoZorbelGameController::PlaceSingers(float seconds) {
    const bool isBesideLanes = IsWide() && hasStarted && !IsOver();
    for (const Ref<Character>& one : {mapData->myPlayer, mapData->opPlayer}) {
        if (!isBesideLanes || !one || std::ranges::count(places, Ref(one->object), &SingerPlace::singer)) continue;
        places.push_back({one->object, one->object->position.x});
    }
    for (auto& [singer, home, way] : places) {
        way.Kill();
        if (singer) way = MoveLocalX(*singer, isBesideLanes ? std::copysign(besideLanes, home) : home, seconds);
    }
}

// ---- loading and leaving

std::shared_ptr<MatchRecorder> TwoZorbelGameController::CreateMatchRecorder(const Song& song) const {
    return std::make_shared<DuelMatchRecorder>(song.id, song.week, song.weekId, TheLevel().gameDifficultMode);
}

void TwoZorbelGameController::EmptyHook() {
    IgnoreNoteEventsGeneration();
    RemoveOptionalNotes(*musicController->levelData, mapData->noteMappingData.get());
    const bool isSwapped = isDataSwap != TheLevel().isSwapCharacter;
    const Song& song = *musicController->currentSong;
    Notes sung = musicController->levelData->boxes; // the song may be only a part of its music
    std::erase_if(sung, [&](const BoxBaseDataPtr& note) {
        return note->start_time < song.startTime || (song.endTime > song.startTime && note->start_time > song.endTime);
    });
    const DuelNoteStats stats(sung, boxSpeed, isSwapped);
    scoreBoard = std::make_shared<DuelScoreBoard>();
    scoreBoard->firstPlayer.scoreRatio = stats.PlayerScoreRatio();
    scoreBoard->secondPlayer.scoreRatio = stats.OpponentScoreRatio();
    scoreBoard->firstPlayer.segmentCount = stats.playerSegments;
    scoreBoard->secondPlayer.segmentCount = stats.opponentSegments;
    for (const bool isOpponent : {false, true}) {
        const Part part = PartOf(isOpponent);
        part.player.shortName = isOpponent == TheLevel().isSelectPlayer1 ? "P2" : "P1";
        if (part.singer) part.player.icon = part.singer->icon;
    }
    RefreshHealthBar();
    mapData->onSingerChanged.Add(this, [this] { PlaceSingers(0); });
    TutorialController::ShowKeys(rows[0], lowerKeys);
    TutorialController::ShowKeys(rows[1], upperKeys);
}

void TwoZorbelGameController::StopMusicAndRestart() {
    GameController::StopMusicAndRestart();
    ShowBanner();
}

void TwoZorbelGameController::ResumeGame() {
    GameController::ResumeGame();
    ShowBanner();
}

std::string TwoZorbelGameController::GetReturnSceneName() const { return SongSceneController::GetReturnSceneName(); }

// ---- touches

// A press without a note is a miss, unless the same player touches or holds another note at that moment, or has just
// let one pass, which counts as a miss anyway.
void TwoZorbelGameController::HandleLinePress(const JudgementLine& line, Vec2 touch) {
    const int lane = line.LaneAt(touch.x);
    const bool hasNote =
        std::ranges::any_of(collected, [&](const Ref<BoxBase>& box) { return box && &LineOf(*box) == &line; });
    if (lane >= 0 && !hasNote && !HasPassedUntouchedBox(line)) MissPressButton(line, lane);
}

TwoZorbelGameController::Part TwoZorbelGameController::PartOf(bool isOpponent) const {
    if (isOpponent) return {scoreBoard->secondPlayer, mapData->opPlayer.Get()};
    return {scoreBoard->firstPlayer, mapData->myPlayer.Get()};
}

void TwoZorbelGameController::TruePressButton(bool) { GameController::TruePressButton(false); }

void TwoZorbelGameController::HandleTouchSuccessNote(BoxBase& box) {
    DuelPlayerScore& player = PartOf(box.isOpponent).player;
    box.boxState = JudgeBoxPosition(box);
    pointsPerSegment[std::size_t(box.lineIndex)][std::size_t(box.lane)] = player.RegisterHit(box.boxState);
    ShowWord(box, player.combo);
    if (box.boxState == BonusState::PERFECT) addTouchEffect(box);
    RefreshHealthBar();
}

// `holdLength` may lack the part that was held in the last frame. So a long note whose tail has passed the line counts
// as held to its end.
void TwoZorbelGameController::HandleEndTouchSuccessNote(BoxBase& box) {
    const bool isWhole = box.holdLength > 0 && box.Place().IsTailPastLine();
    const int more = SegmentsOf(isWhole ? box.sizeY : box.holdLength) - 1;
    const int points = pointsPerSegment[std::size_t(box.lineIndex)][std::size_t(box.lane)];
    PartOf(box.isOpponent).player.RegisterHold(points, more);
    RefreshHealthBar();
}

void TwoZorbelGameController::ShowWord(const BoxBase& box, int combo) {
    TextScoreBonusEffect* word = SpawnTextScoreBonusEffect(box.textScoreBonusEffectTemplate.get());
    if (!word) return;
    const float side = LineOf(box).isRising ? 1 : -1;
    word->object->SetWorldPosition({0, side * wordHeight * screenSizeRatio});
    const float way = side > 0 && UpperSide::IsTurned() ? -1 : 1;
    word->object->scale = {way * bonusTextScale.x, way * bonusTextScale.y, bonusTextScale.z};
    word->PlayEffectByState(box.boxState, std::to_string(combo), "", ++nextBonusTextOrder);
}

void TwoZorbelGameController::HandleMissNote(BoxBase& box) {
    musicController->musicPlayer->SetVolume(true, 0);
    CountMiss(PartOf(box.isOpponent), box.lane);
}

void TwoZorbelGameController::MissPressButton(const JudgementLine& line, int lane) {
    PlayTouchAnim(line, lane);
    CountMiss(PartOf(IsOpponents(line)), lane);
}

void TwoZorbelGameController::CountMiss(const Part& part, int lane) {
    part.player.RegisterMiss();
    if (part.singer) part.singer->MissNote(lane);
    RefreshHealthBar();
}

void TwoZorbelGameController::RefreshHealthBar() {
    if (auto* bar = dynamic_cast<TwoZorbelHealthBar*>(healthBar.Get())) bar->UpdateBar(*scoreBoard);
}

// If there is a pause before the next singer's first note, the camera already turns to them at the previous singer's
// last note.
void TwoZorbelGameController::OnBoxTriggerPrefectLine(BoxBase& box) {
    const auto isLater = [&](const Ref<BoxBase>& other) { return other && other->boxID > box.boxID; };
    const auto found = std::ranges::find_if(boxes, isLater);
    const BoxBase& next = found == boxes.end() ? box : **found;
    const float ahead = (next.boxBaseData->start_time - box.boxBaseData->start_time) * boxSpeed;
    const bool isEarly = next.isOpponent != box.isOpponent && ahead > GameConfig::TWO_ZORBEL_MIN_DIS_CHANGE_FOCUS;
    const BoxBase& seen = isEarly ? next : box;

    const float now = float(The<Clock>().game);
    const bool isFirst = box.previousID == 0;
    if (!isFirst && (seen.isOpponent == isFocusOnOpponent ||
                     now - lastFocusChangeTime <= GameConfig::TWO_ZORBEL_MIN_TIME_CHANGE_FOCUS))
        return;
    const auto singers = mapData->GetSingers(*seen.boxBaseData, seen.isOpponent);
    if (singers.empty()) return;
    FocusCharacter(singers[0].Get());
    lastFocusChangeTime = now;
    isFocusOnOpponent = seen.isOpponent;
}

// ---- the end

bool TwoZorbelGameController::HasPlayedNotes() const {
    return scoreBoard && scoreBoard->firstPlayer.TotalNote() + scoreBoard->secondPlayer.TotalNote() > 0;
}

void TwoZorbelGameController::KeepWin() {
    const auto& [first, second] = *scoreBoard;
    for (const Judgement& judgement : JUDGEMENTS)
        this->*judgement.count = first.*judgement.count + second.*judgement.count;
    missCount = first.missCount + second.missCount;
    FillMatchRecord();
    AchievementMemory::Instance().CheckBeforeResult(matchRecorder);
}

void TwoZorbelGameController::WinGame() {
    PushFinishedGameActivity();
    DataTransaction::Instance().twoZorbelGamePlay = scoreBoard;
    GameController::WinGame();
}

void TwoZorbelGameController::GoToResultScreen(GameResultType) { LoadScene(SCENE_TWO_ZORBEL_GAME_RESULT); }

REGISTER(TwoZorbelGameController)

}
