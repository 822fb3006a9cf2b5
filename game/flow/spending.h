#pragma once
#include "engine/base/signal.h"
#include <string>

namespace turnsong {
using namespace engine;

constexpr int smallSum = 100; // up to this many coins are spent without a question

// Asks the player to confirm a purchase, then calls `then`. Calls it without asking if the price is low, or if the
// player has too few coins: `then` has to check this and tell the player.
void AskBeforeSpending(int coins, const std::string& name, Callback<> then);

}
