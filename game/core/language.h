#pragma once
#include <string>
#include <vector>

// The language that the player chose, as an index of GameConfig::LANGUAGES_CODE.
namespace turnsong::Language {

constexpr int ENGLISH = 1;

bool IsChosen();
int Current(); // English until a language was chosen
void SetCurrent(int index);
std::string CurrentCode(); // such as "de"

// Returns the text for the current language from a list in the order of languages, or `forAll` if the list has none or
// translations are switched off.
std::string Choose(const std::vector<std::string>& byLanguage, const std::string& forAll);

}
