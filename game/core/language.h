#pragma once
#include <string>
#include <vector>

// The language that the player chose, as an index of GameConfig::LANGUAGES_CODE.
namespace turnsong::Language {

constexpr int ENGLISH = 1;

bool IsChosen();
int Current(); // English until one was chosen
void SetCurrent(int index);
std::string CurrentCode(); // "de"

// Returns the text for the current language from a list in the order of languages, or `forAll` if the list has none.
std::string Choose(const std::vector<std::string>& byLanguage, const std::string& forAll);

}
