#pragma once
#include "engine/scene/component.h"

namespace engine {
class TextField;
}

namespace turnsong {
using namespace engine;

// Buttons of the testers' panel that act on the current song. Outside of songs they do nothing.
class InGameDebugController : public Component {
public:
    Ref<TextField> inputFieldNextGameIndex; // set in the template: index of a song in the list

    void DebugEndGame();
    void DebugGameOver();
    void DebugSkipTime(int seconds);
    void DebugChangeCharacter(); // switches between the default singers and others
    void DebugSwapCharacter();
    void DebugNextGame();

    // These start the same song in another mode
    void DebugFreePlayGame();
    void DebugTwoZorbelGame();
    void DebugNoteUpGame();
    void DebugLandscapeGame();
    void DebugShootingGame();

private:
    FIELDS(InGameDebugController, Component, inputFieldNextGameIndex)
    OPERATIONS(DebugEndGame, DebugGameOver, DebugSkipTime, DebugChangeCharacter, DebugSwapCharacter, DebugNextGame,
               DebugFreePlayGame, DebugTwoZorbelGame, DebugNoteUpGame, DebugLandscapeGame, DebugShootingGame)
};

}
