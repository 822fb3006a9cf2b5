#include "tests/support/player/new_player.h"

namespace turnsong {

NewPlayer::NewPlayer() {
    clock.RunByHand(*ReadDate("2026-12-25T10:30:59Z"));
    clock.SetUtcOffset(std::chrono::hours(7));
    GameConfig::Reset();
    PlayerDataStore::ResetFlags();
}

NewPlayer::~NewPlayer() = default;

}
