// The screens that screens_test.cpp opens. Each module of the game lists its own in a file like hub_screens.cpp.
#pragma once
#include "game/catalogue/level_controller.h"
#include "game/progression/record/data_transaction.h"
#include "tests/support/stage.h"

namespace turnsong {

struct Screen {
    const char* name;
    std::function<void(Stage&)> open;

    friend std::ostream& operator<<(std::ostream& out, const Screen& screen) { return out << screen.name; }
};

// Adds the screens of a module to those that the test opens.
struct ModuleScreens {
    ModuleScreens(std::initializer_list<Screen>);
    static std::vector<Screen>& All();
};

// ---- helpers that open a screen

void OpenStory(Stage& stage, const char* song);
void PlayTo(Stage& stage, double second);
void PlaySong(Stage& stage, const char* song, double until, GameMode mode = GameMode::FreePlay);
void ShowResult(Stage& stage, GameMode mode, const char* song, GameResultType result);
void TellAchievements(Stage& stage, std::size_t count); // shows this many cards on an open result
void OpenHub(Stage& stage);
void OpenFromHub(Stage& stage, const char* button);

}
