#include "game/modes/hop/player.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/scene/game.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/parts.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/modes/hop/plinkaro_game_controller.h"
#include "game/modes/hop/plinkaro_game_manager.h"
#include "game/modes/hop/star.h"
#include "game/ui/widgets/motion_loops.h"

namespace turnsong {

constexpr float maxHeight = 4;          // units; longer hops are flat on top
constexpr float landingReach = 0.5f;    // a landing is a hit if a platform is this close to the flame, in units
constexpr Vec3 aimOfLanding{0, 0.3f};   // point above the platform from which the distance of a landing is measured
constexpr float roadHalf = 5;           // half the width of the road, in units
constexpr float thumbSight = 100;       // length of the ray from the camera to the road, in units
constexpr float restTolerance = 0.5f;   // units; smaller changes of the flame's goal don't count as steering
constexpr float keptOfWay = 0.6f;       // share of the flame's distance to its goal that is left after `usualFrame`
constexpr float minSpeed = 5;           // units a second, whatever a chart says
constexpr float fall = 30;              // acceleration of a falling flame, in units per second squared
constexpr float fadeSpeed = 2.5f;       // how fast a falling flame shrinks, per second
constexpr float usualFrame = 1 / 60.0f; // frame time in seconds for which stretching and steering were tuned
constexpr float maxLean = 30;           // degrees
constexpr float markGap = 8;            // units between two marks of the road

// ---- start and end

void Player::ChangeSpeed() {
    const SongPtr song = TheLevel().GetCurrentSong();
    const float own = PlinkaroTuning::BALL_BASE_SPEED + gameController->musicController->levelData->offsetSpeed;
    const float factor = song ? song->GetSpeedMultiple(TheLevel().gameDifficultMode) : 1;
    SpeedMoving = std::max(minSpeed, own * factor * BoostState::GetSpeedRate());
}

void Player::Reset() {
    PlaceOn(*levelGenerator->GetSpecificPlatform(0));
    passedTime = levelGenerator->GetSpecificPlatform(0)->timePlay;
}

void Player::StartMoving() {
    isMoving = true;
    sensitivity = SettingController::PlayerSensitivity();
}

float Player::Revive() {
    Platform& from = *levelGenerator->GetSpecificPlatform(0);
    if (auto* swing = from.object->Get<MovingLoop>()) swing->SetEnabled(false);
    PlaceOn(from);
    passedTime = from.timePlay; // so that stars missed since then can still be caught
    return from.timePlay;
}

// Puts the flame on a platform, where it waits for StartMoving. It then stays on this lane until a finger steers it.
void Player::PlaceOn(const Platform& platform) {
    isMoving = isFalling = isDragging = false;
    lateralOffset = platform.object->WorldPosition().x;
    Switch(shadow, true);
    jumpingPart->rotation = {};
    jumpingPart->scale = {baseSize, baseSize, baseSize};
    PlaceAt(platform.timePlay);
    lastPlace = jumpingPart->WorldPosition();
}

void Player::StopMoving() {
    if (!std::exchange(isMoving, false)) return;
    isFalling = true;
    Switch(shadow, false);
    fallSpeed = {0, 0, SpeedMoving};
}

void Player::Step() {
    if (!isFalling) return;
    const float seconds = float(object->game->clock.delta);
    fallSpeed.y -= fall * seconds;
    jumpingPart->position += fallSpeed * seconds;
    jumpingPart->scale = jumpingPart->scale * std::exp(-fadeSpeed * seconds); // shrinks, as if falling into the depth
}

// ---- a frame

// A slow frame can pass several platforms. The flame lands on each of them in turn.
void Player::Run(double time, float seconds) {
    if (gameController->IsAutoPlaying()) SteerItself(time, seconds);
    else UpdateSteering(seconds);
    while (isMoving && levelGenerator->GetSpecificPlatform(1)->timePlay <= time) {
        const float landing = levelGenerator->GetSpecificPlatform(1)->timePlay;
        CollectStars(landing);
        PlaceAt(landing);
        Land();
    }
    if (!isMoving) return;
    CollectStars(time);
    PlaceAt(time + The<Renderer>().displayLatency); // where it will be when this frame is seen
    UpdateStretch(seconds);
}

float Player::HopHeight(Vec3 way, float progress) const {
    const float arc = std::abs(std::cos((progress - 0.5f) * std::numbers::pi_v<float>));
    return std::clamp(jumpHeigh * arc * way.Length() * 0.1f, 0.0f, maxHeight);
}

void Player::PlaceAt(double time) {
    const Platform& from = *levelGenerator->GetSpecificPlatform(0);
    const Platform& to = *levelGenerator->GetSpecificPlatform(1);
    time = std::max(time, double(from.timePlay));
    const float progress = Clamp01(float((time - from.timePlay) / (to.timePlay - from.timePlay)));
    const float height = HopHeight(to.object->WorldPosition() - from.object->WorldPosition(), progress);
    const float depth = DepthAt(time);
    object->SetWorldPosition({0, 0, depth});
    jumpingPart->position = {lateralOffset, height, 0};
    if (shadow) shadow->position.x = lateralOffset;
    if (marks) marks->SetWorldPosition({0, 0, std::floor(depth / markGap) * markGap});
    levelGenerator->ShowNear(depth);
}

// Stretches the flame along its movement, and leans it in that direction.
void Player::UpdateStretch(float seconds) {
    const Vec3 place = jumpingPart->WorldPosition(), moved = place - std::exchange(lastPlace, place);
    if (seconds <= 0) return;
    const float way = moved.Length() / seconds * usualFrame * scaleMultiplyer;
    const float across = std::clamp(baseSize - way, 0.4f, 2.0f), along = std::clamp(baseSize + way, 0.4f, 3.0f);
    jumpingPart->scale = {across, along, across};
    const float lean = std::atan2(moved.x, std::abs(moved.y) + std::abs(moved.z)) * 180 / std::numbers::pi_v<float>;
    jumpingPart->rotation.z = std::clamp(-lean, -maxLean, maxLean);
}

void Player::CollectStars(double until) {
    for (const auto& star : levelGenerator->Stars()) {
        if (!star || star->time <= passedTime || star->time > until) continue;
        if (star->IsReachedFrom(jumpingPart->WorldPosition())) PlinkaroGameManager::ins->CollectStar(*star);
    }
    passedTime = std::max(passedTime, until);
}

// ---- landing

void Player::Land() {
    Platform& platform = *levelGenerator->GetSpecificPlatform(1);
    Platform& strip = *levelGenerator->GetSpecificPlatformBack(1);
    TileNode* note = platform.noteData;
    const Vec3 place = jumpingPart->WorldPosition(), aim = platform.object->WorldPosition() + aimOfLanding;
    const bool isHit = !CollidersWithin(place, landingReach, platformLayer).empty();
    levelGenerator->GetNextPlatform();
    if (!note) return; // after the last note

    gameController->OnBoxTriggerPrefectLine(*note);
    gameController->countBoxPass(true);
    if (!isHit) {
        strip.PlayFailEff();
        isSteered = HasGoalChanged();
        missedGoal = goal;
        return gameController->MissPressButton(note->noteId, false);
    }
    const float distance = (place - aim).Length();
    if (hitEffect) {
        hitEffect->object->SetWorldPosition(platform.object->WorldPosition());
        hitEffect->Play();
    }
    platform.Hit(distance < PlinkaroTuning::PERFECT_DISTANCE);
    gameController->SingTile(*note, true);
    PlinkaroGameManager::ins->AddScore(distance, platform);
    if (isSteered && gameController->healthBar) gameController->healthBar->Increase(1);
    gameController->TruePressButton(false);
}

// ---- steering

// Returns the first finger that steers, or null. Lane keys don't steer, and neither do touches on buttons or on
// tappable parts of the stage.
const Touch* Player::FindThumb() const {
    for (const Touch& touch : The<Input>().touches)
        if (!touch.IsTaken() && !touch.IsOfLaneKey() && !gameController->IsTouchBlocked(touch)) return &touch;
    return nullptr;
}

// The flame's goal is as far from the middle of the road as the finger has moved since it came down, times the
// sensitivity. A finger that was already down when the song started or continued moves the flame from its current place
// instead.
void Player::UpdateSteering(float seconds) {
    const Touch* touch = FindThumb();
    if (!touch) {
        isDragging = false;
        return;
    }
    const Vec3 eye = mainCamera->object->WorldPosition();
    const RayHit road = CastRay(eye, mainCamera->ToWorld(touch->place) - eye, thumbSight, groundLayer);
    if (!road.collider) return;
    if (touch->phase == TouchPhase::Began) dragStart = road.place.x;
    else if (!isDragging || thumb != touch->finger) dragStart = road.place.x - lateralOffset / sensitivity;
    isDragging = !touch->IsOver();
    thumb = touch->finger;
    if (!isDragging) return;
    goal = (road.place.x - dragStart) * sensitivity;
    isSteered |= HasGoalChanged();
    const float share = 1 - std::pow(keptOfWay, seconds / usualFrame);
    lateralOffset = std::clamp(Lerp(lateralOffset, goal, share), -roadHalf, roadHalf);
}

bool Player::HasGoalChanged() const { return std::abs(goal - missedGoal) > restTolerance; }

// Moves the flame sideways so that it arrives just in time for the next platform.
void Player::SteerItself(double time, float seconds) {
    const Platform& next = *levelGenerator->GetSpecificPlatform(1);
    const float left = float(next.timePlay - time) + seconds;
    isSteered = true;
    isDragging = false; // after auto-play, a finger that is down steers from the flame's current place
    lateralOffset = Lerp(lateralOffset, next.object->WorldPosition().x, left > seconds ? seconds / left : 1);
}

REGISTER(Player)

}
