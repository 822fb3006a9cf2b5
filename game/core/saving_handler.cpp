#include "game/core/saving_handler.h"
#include "engine/base/register.h"
#include "engine/store/settings.h"

namespace turnsong {

REGISTER(SavingHandler)

void SavingHandler::LoadData() { bestScore = The<Settings>().GetInt("bestScore"); }
void SavingHandler::SaveData() { The<Settings>().SetInt("bestScore", bestScore); }

}
