#include "game/start/simulated_player.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr double shortTouch = 0.05; // seconds

float SimulatedPlayer::ErrorOf(int note) {
    const auto [error, isNew] = errors.try_emplace(note, 0.0f);
    if (isNew && scatter > 0) error->second = std::normal_distribution<float>(0, scatter)(random);
    return error->second;
}

void SimulatedPlayer::LetGo(Hand& hand) {
    if (std::exchange(hand.isDown, false)) input.Release(hand.finger);
}

void SimulatedPlayer::Step(double frameLength) {
    GameController* game = GameController::THIS.Get();
    if (!game || !game->isPlaying()) {
        for (Hand& hand : hands) LetGo(hand);
        return;
    }
    const auto find = [&](int id) -> BoxBase* {
        for (const auto& box : game->boxes)
            if (box && box->boxID == id) return box.Get();
        return nullptr;
    };
    for (Hand& hand : hands) {
        hand.seconds += frameLength;
        BoxBase* held = hand.isDown ? find(hand.note) : nullptr;
        if (hand.isDown && hand.seconds >= shortTouch && !(held && held->canTouchLong())) LetGo(hand);
    }
    for (const auto& box : game->boxes) {
        if (!box || box->isOpponent || box->isTouched || !box->isMustTouch || box->isTriggerMissed) continue;
        // A touch is judged in the next frame: this is the one whose next frame comes nearest to the line.
        const double secondsAhead = box->Place().ahead / game->boxSpeed - frameLength * 1.5;
        Hand& hand = hands[std::size_t(box->lane)];
        if (secondsAhead > ErrorOf(box->boxID) || hand.note == box->boxID) continue;
        LetGo(hand);
        hand.finger = box->lane * 2 + (hand.finger + 1) % 2 + 1;
        hand.isDown = true;
        hand.note = box->boxID;
        hand.seconds = 0;
        const LaneLine& line = game->LineOf(*box);
        const float height = std::clamp(-1.0f, line.touchesFrom, line.touchesTo);
        input.Press(hand.finger, game->mainCamera->ToScreen({box->boxPosition.x, height}));
    }
}

}
