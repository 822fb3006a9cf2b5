#pragma once
#include <string>

// The language that the player chose, as an index of GameConfig::LANGUAGES_CODE.
namespace turnsong::Language {

constexpr int ENGLISH = 1;

bool IsChosen();
int Current(); // English until one was chosen
void SetCurrent(int index);
std::string CurrentCode(); // "de"

}
