#pragma once
#include "engine/base/signal.h"
#include <string>

namespace turnsong {
using namespace engine;

constexpr int smallSum = 100; // coins that are spent without a question

// Goes on at once when little is asked for, and when the player can't pay: then he is told so.
void AskBeforeSpending(int coins, const std::string& name, Callback<> then);

}
