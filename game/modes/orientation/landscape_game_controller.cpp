#include "game/modes/orientation/landscape_game_controller.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/flow/songs/select_tap_area_control_mode.h"
#include "game/gameplay/run/on_tap_sprite.h"

namespace turnsong {

constexpr float shownAspect = 16 / 9.0f;
// Opacity of the opponent's receptors: normally, and if they are mixed with the player's
constexpr float opponentAlpha = 0.35f, amongOwnAlpha = 0.18f;
constexpr float bonusTextDrop = 0.9f;   // how far judgement texts are below their default place, in units
constexpr float clearAboveLine = 0.9f;  // tappable parts of the stage are at least this far above the line, in units
constexpr float bannerRuleDelay = 0.5f; // seconds from a revival until ApplyBannerRule

bool LandscapeGameController::IsInQuarters() const { return TheLevel().tapAreaControlMode == 3; }

// ---- lanes and receptors

// The main camera is zoomed out, because smaller notes hide less of the stage. The lanes' markers are moved outwards by
// the same factor, so that the lanes don't move closer together on the screen.
void LandscapeGameController::ChooseLanes() {
    const int controlScheme = TheLevel().tapAreaControlMode;
    defaulBoxPos = controlScheme == 3   ? defaultBoxPos1_control3
                   : controlScheme == 2 ? defaultBoxPos1_control2
                                        : defaultBoxPos1_control1;
    defaultBoxPos2 = controlScheme == 3   ? defaultBoxPos2_control3
                     : controlScheme == 2 ? defaultBoxPos2_control2
                                          : defaultBoxPos2_control1;
    if (const auto& pads = TapAreaGroupButton::ins) {
        pads->SetGroupLeftActive(controlScheme == 2);
        pads->SetGroupRightActive(controlScheme == 2);
    }
    Switch(tapAreaControl3, controlScheme == 3);
    for (const auto* lanes : {&defaulBoxPos, &defaultBoxPos2})
        for (const auto& lane : *lanes) lane->position.x *= GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT;
}

Routine LandscapeGameController::SetupTapAreasRoutine() {
    ChooseLanes();
    co_yield GameController::SetupTapAreasRoutine();
}

void LandscapeGameController::ArrangeLines() {
    GameController::ArrangeLines();
    JudgementLine theirs = lines[0];
    theirs.row = 1;
    theirs.receptorRows = {};
    theirs.lanes = defaultBoxPos2;
    theirs.touchesFrom = std::numeric_limits<float>::infinity(); // takes no touches
    lines.push_back(theirs);
    if (IsInQuarters()) lines[0].touchesTo = std::numeric_limits<float>::infinity();
}

void LandscapeGameController::ChangeTapArea(const Template& original) {
    GameController::ChangeTapArea(original);
    rows[0].LayOut(defaulBoxPos);
    rows[1].LayOut(defaultBoxPos2);
}

void LandscapeGameController::SetTapAreaTransparent() {
    GameController::SetTapAreaTransparent();
    rows[1].SetAlpha(IsInQuarters() ? amongOwnAlpha : opponentAlpha);
    rows[1].ShowSecondLayer(false);
}

void LandscapeGameController::LoadTapAreaPositionConfig() {
    tapAreaPositionY = tapArea2PositionY = CalculateTapAreaPositionY();
}

// Returns the height for the authored camera size, because heights are multiplied by screenSizeRatio later.
float LandscapeGameController::CalculateTapAreaPositionY() const {
    if (!AdsManager::IsBannerDisplayed()) return GameConfig::LANDSCAPE_LINE_POS_Y;
    const float share = AdsManager::GetBannerHeight() / The<Renderer>().SafeArea().Size().y;
    const float seen = (share * 2 - 1) * mainCamera->size + GameConfig::LANDSCAPE_LINE_POS_Y_OFFSET;
    return seen * authoredCameraSize / mainCamera->size;
}

// ---- touches

int LandscapeGameController::GetLanePress(float x) const {
    if (IsInQuarters()) {
        const float width = mainCamera->WorldView().Size().x;
        return std::clamp(int(std::ceil((x / width + 0.5f) * 4)) - 1, 0, 3); // a border belongs to the left quarter
    }
    const float reach = TouchReach::halfLane * GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT;
    for (int lane = 0; lane < int(defaulBoxPos.size()); ++lane)
        if (std::abs(defaulBoxPos[lane]->WorldPosition().x - x) <= reach) return lane;
    return -1;
}

void LandscapeGameController::FindTouchableBoxes(const JudgementLine& line, float x, bool isHolding) {
    const int lane = GetLanePress(x);
    if (lane < 0 && !isHolding) return;
    GameController::FindTouchableBoxes(line, IsInQuarters() ? defaulBoxPos[lane]->WorldPosition().x : x, isHolding);
}

void LandscapeGameController::HandleLinePress(const JudgementLine& line, Vec2 touch) {
    if (IsInQuarters()) touch.x = defaulBoxPos[GetLanePress(touch.x)]->WorldPosition().x;
    GameController::HandleLinePress(line, touch);
}

// ---- the view

void LandscapeGameController::FitCamerasToScreen() {
    FitCamerasTo(shownAspect, GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT);
    mapCameraSize = 0; // turns off zooms of the stage's camera, so that the whole stage stays visible
}

// The stage keeps its size, and judgement texts keep their place below the singers' feet.
void LandscapeGameController::OnScreenSizeChange(float factor) {
    const Vec3 stageScale = background ? background->scale : Vec3{1, 1, 1}, textPlace = bonusTextPosition;
    GameController::OnScreenSizeChange(factor);
    if (background) background->scale = stageScale;
    bonusTextPosition = textPlace;
}

void LandscapeGameController::FocusCharacter(Character* character) {
    if (isFocusingObject || !background) return;
    focusTimer = 0;
    focusedCharacter = character;
    if (!character || isFocusLocked) return MoveBackground({});
    const Vec3 at = background->WorldPosition();
    const Object* point = character->GetFocusTransform();
    const Vec3 to = point ? point->WorldPosition() : Vec3{FocusX(*character), character->GetCenterPosition().y};
    MoveBackground({at.x - to.x, at.y - to.y, 0});
}

Vec3 LandscapeGameController::BonusTextPlace() const {
    return {bonusTextPosition.x, bonusTextPosition.y - bonusTextDrop, bonusTextPosition.z};
}

// Moves tappable parts of the stage up if they are too close to the judgement line.
void LandscapeGameController::EmptyHook() {
    for (OnTapSprite* sprite : mapData->object->GetAllBelow<OnTapSprite>()) {
        const auto* collider = sprite->object->Get<Collider>();
        if (!collider) continue;
        const float below = lines[0].height + clearAboveLine - collider->WorldBounds().min.y;
        if (below <= 0) continue;
        const Vec3 place = sprite->object->WorldPosition();
        sprite->object->SetWorldPosition({place.x, place.y + below, place.z});
    }
}

// ---- the banner advert, for which not every control scheme has room

void LandscapeGameController::ApplyBannerRule() {
    const int controlScheme = TheLevel().tapAreaControlMode;
    const bool isAllowed = (controlScheme == 2 && GameConfig::ENABLE_BANNER_IN_LANDSCAPE_CONTROL_2 > 0) ||
                           (controlScheme == 3 && GameConfig::ENABLE_BANNER_IN_LANDSCAPE_CONTROL_3 > 0);
    AdsManager::hideBannerView(!isAllowed);
}

void LandscapeGameController::StopMusicAndRestart() {
    GameController::StopMusicAndRestart();
    ApplyBannerRule();
}

void LandscapeGameController::ResumeGame() {
    GameController::ResumeGame();
    ApplyBannerRule();
}

void LandscapeGameController::ShowGameOverScreen() {
    GameController::ShowGameOverScreen();
    AdsManager::hideBannerView(true);
}

void LandscapeGameController::Revival(bool halfHealth) {
    AdsManager::showBannerView(false);
    GameController::Revival(halfHealth);
    Delayed(this, bannerRuleDelay, [this] { ApplyBannerRule(); });
}

// ---- leaving

std::string LandscapeGameController::GetReturnSceneName() const {
    const std::string& event = TheLevel().eventId;
    const bool hasScene = !event.empty() && The<Resources>().Find<Template>("scenes/" + event);
    return hasScene ? event : SongSceneController::GetReturnSceneName();
}

REGISTER(LandscapeGameController)

}
