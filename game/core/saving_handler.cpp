#include "game/core/saving_handler.h"
#include "engine/base/register.h"
#include "game/core/stored.h"

namespace turnsong {

REGISTER(SavingHandler)

constexpr Stored<int> BestScore{"bestScore"};

void SavingHandler::LoadData() { bestScore = BestScore(); }
void SavingHandler::SaveData() { BestScore.Set(bestScore); }

}
