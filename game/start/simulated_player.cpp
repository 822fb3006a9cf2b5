#include "game/start/simulated_player.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/talk/dialog.h"
#include "game/modes/hop/plinkaro_game_controller.h"
#include "game/modes/hop/plinkaro_game_manager.h"
#include "game/modes/hop/star.h"
#include "game/modes/shooting/shotting_game_controller.h"

namespace turnsong {

constexpr double shortTouch = 0.05;  // how long a short note is touched, in seconds
constexpr double waitedAhead = 0.05; // how many seconds early a note is pressed if the tutorial waits for it
constexpr float thumbSpeed = 20;     // how fast the flame is steered, in units per second
constexpr float thumbLean = 0.45f;   // lands up to this many units beside a platform's middle, nearer to the next one
constexpr int thumbFinger = 9;
constexpr float aimedAhead = 2.5f; // distance from the line at which a note is first aimed at, in units

void SimulatedPlayer::Step(double frameLength) {
    GameController* run = GameController::THIS.Get();
    if (run && !run->isPlaying()) {
        if (auto* talk = The<Game>().Find<Dialog>()) return talk->OnSkip();
    }
    if (!run || !(run->isPlaying() || run->gameState == GameState::PAUSE_TUTORIAL)) {
        for (Hand& hand : hands) {
            LetGo(hand);
            hand.note = 0; // the next song reuses the ids
        }
        LetGo(thumb);
        return PointAt(-1);
    }
    if (const auto* road = dynamic_cast<const PlinkaroGameController*>(run)) return Steer(*road, frameLength);
    if (dynamic_cast<const ShottingGameController*>(run)) return Aim(*run);
    for (Hand& hand : hands) {
        hand.seconds += frameLength;
        if (hand.seconds >= shortTouch && !IsHolding(*run, hand)) LetGo(hand);
    }
    // A note that the tutorial waits for is touched without a random error, and again if the first touch didn't hit it.
    const bool isWaitedFor = run->gameState == GameState::PAUSE_TUTORIAL;
    for (const auto& note : run->boxes) {
        if (!note) continue;
        Hand& hand = hands[std::size_t(note->lineIndex * 4 + note->lane)];
        if ((hand.note == note->boxID && (hand.isDown || !isWaitedFor)) || !IsPlayed(*note)) continue;
        const double secondsAhead = SecondsAhead(*run, *note) - (isWaitedFor ? 0 : ErrorFor(*note));
        if (secondsAhead <= (isWaitedFor ? waitedAhead : frameLength))
            Press(hand, *run, *note, The<Clock>().Real() + std::max(secondsAhead, 0.0));
    }
}

bool SimulatedPlayer::IsHolding(const GameController& run, const Hand& hand) {
    const bool isWaitedFor = run.gameState == GameState::PAUSE_TUTORIAL; // the tutorial waits until the note is held
    return std::ranges::any_of(run.boxes, [&](const auto& note) {
        if (!note || note->boxID != hand.note) return false;
        return note->canTouchLong() || (isWaitedFor && note->IsLongNote() && !note->isTouched);
    });
}

bool SimulatedPlayer::IsPlayed(const BoxBase& note) {
    return note.IsForPlayers() && !note.isTouched && note.isMustTouch && !note.isTriggerMissed;
}

// Seconds until the note is due in the music. With isPlayingBySight, seconds until it is seen on the line: a frame is
// seen later than it is drawn.
double SimulatedPlayer::SecondsAhead(const GameController& run, const BoxBase& note) const {
    if (!isPlayingBySight) return note.Place().ahead / run.boxSpeed;
    const JudgementLine& line = run.LineOf(note);
    const float drawnAhead = (note.boxPosition.y - line.height) * (line.isRising ? -1 : 1);
    return drawnAhead / run.boxSpeed + The<Renderer>().displayLatency;
}

float SimulatedPlayer::ErrorFor(const BoxBase& note) {
    const auto [error, isNew] = errors.try_emplace(note.boxID, 0.0f);
    if (isNew && scatter > 0) error->second = std::normal_distribution<float>(0, scatter)(random);
    return error->second;
}

void SimulatedPlayer::Press(Hand& hand, GameController& run, const BoxBase& note, double at) {
    LetGo(hand);
    const int place = note.lineIndex * 4 + note.lane;
    hand = {.finger = place * 2 + hand.finger % 2 + 1, .isDown = true, .note = note.boxID};
    const JudgementLine& line = run.LineOf(note);
    const float height = std::clamp(-1.0f, line.touchesFrom + 1, line.touchesTo);
    input.Press(hand.finger, run.mainCamera->ToScreen({note.boxPosition.x, height}), at);
}

// The flame follows the movement of the finger, starting in the middle of the road. So the finger comes down there.
void SimulatedPlayer::Steer(const PlinkaroGameController& run, double frameLength) {
    const LevelGenerator& road = *PlinkaroGameManager::ins->levelGenerator;
    const Vec3 flame = PlinkaroGameManager::ins->player->object->WorldPosition();
    const auto place = [&] {
        return run.roadCamera->ToScreen({wanted / SettingController::PlayerSensitivity(), 0, flame.z});
    };
    if (!thumb.isDown) {
        wanted = 0;
        thumb = {.finger = thumbFinger, .isDown = true};
        return input.Press(thumbFinger, place());
    }
    const Platform& next = *road.GetSpecificPlatform(1);
    float aim = next.object->WorldPosition().x;
    aim += std::clamp(road.GetSpecificPlatform(2)->object->WorldPosition().x - aim, -thumbLean, thumbLean);
    for (const auto& star : road.Stars())
        if (star && star->time > run.SongTime() && star->time < next.timePlay) aim = star->object->WorldPosition().x;
    const float way = float(thumbSpeed * frameLength);
    wanted += std::clamp(aim - wanted, -way, way);
    input.Move(thumbFinger, place());
}

void SimulatedPlayer::Aim(const GameController& run) {
    for (const auto& note : run.boxes) {
        const bool isPlayed =
            note && !note->isOpponent && note->isMustTouch && !note->isTouchEnded && !note->isTriggerMissed;
        if (isPlayed && note->Place().ahead <= aimedAhead) return PointAt(note->lane);
    }
}

void SimulatedPlayer::PointAt(int lane) {
    const int before = std::exchange(aimedLane, lane);
    if (before == lane) return;
    if (before >= 0) input.ReleaseKey(Key(int(Key::Lane3) + before));
    if (lane >= 0) input.PressKey(Key(int(Key::Lane3) + lane));
}

void SimulatedPlayer::LetGo(Hand& hand) {
    if (std::exchange(hand.isDown, false)) input.Release(hand.finger);
}

}
