#include "game/start/simulated_player.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr double shortTouch = 0.05; // seconds

void SimulatedPlayer::Step(double frameLength) {
    GameController* run = GameController::THIS.Get();
    if (!run || !run->isPlaying()) {
        for (Hand& hand : hands) {
            LetGo(hand);
            hand.note = 0; // the next song counts its notes anew
        }
        return;
    }
    for (Hand& hand : hands) {
        hand.seconds += frameLength;
        if (hand.seconds >= shortTouch && !IsHolding(*run, hand)) LetGo(hand);
    }
    for (const auto& note : run->boxes) {
        if (!note) continue;
        Hand& hand = hands[std::size_t(note->lane)];
        // A touch is judged in the next frame: this is the one whose next frame comes nearest to the line.
        const double secondsAhead = note->Place().ahead / run->boxSpeed - frameLength * 1.5;
        if (hand.note != note->boxID && IsDue(*note, secondsAhead)) Press(hand, *run, *note);
    }
}

bool SimulatedPlayer::IsHolding(const GameController& run, const Hand& hand) {
    return std::ranges::any_of(
        run.boxes, [&](const auto& note) { return note && note->boxID == hand.note && note->canTouchLong(); });
}

bool SimulatedPlayer::IsDue(const BoxBase& note, double secondsAhead) {
    if (note.isOpponent || note.isTouched || !note.isMustTouch || note.isTriggerMissed) return false;
    const auto [error, isNew] = errors.try_emplace(note.boxID, 0.0f);
    if (isNew && scatter > 0) error->second = std::normal_distribution<float>(0, scatter)(random);
    return secondsAhead <= error->second;
}

void SimulatedPlayer::Press(Hand& hand, GameController& run, const BoxBase& note) {
    LetGo(hand);
    hand = {.finger = note.lane * 2 + hand.finger % 2 + 1, .isDown = true, .note = note.boxID};
    const LaneLine& line = run.LineOf(note);
    const float height = std::clamp(-1.0f, line.touchesFrom, line.touchesTo);
    input.Press(hand.finger, run.mainCamera->ToScreen({note.boxPosition.x, height}));
}

void SimulatedPlayer::LetGo(Hand& hand) {
    if (std::exchange(hand.isDown, false)) input.Release(hand.finger);
}

}
