#pragma once
#include "game/core/singleton.h"
#include "game/modes/hop/camera_follow.h"
#include "game/modes/hop/game_theme.h"
#include "game/modes/hop/player.h"

namespace turnsong {

class PlinkaroGameUI;

// Begins each try on the road, and counts what the flame finds there.
class PlinkaroGameManager : public TheOne<PlinkaroGameManager> {
public:
    // set in the scene
    Ref<Player> player;
    Ref<LevelGenerator> levelGenerator;
    Ref<GameTheme> gameTheme;
    Ref<Pool> roundRingPool;
    Ref<PlinkaroGameController> gameController;
    Ref<CameraFollow> view;
    Ref<PlinkaroGameUI> display;

    int starCount = 0; // of this try

    void InitGame(float startTime); // road, flame and colours, once the song is there
    void Replay();                  // the same song from its start, in the scene that is there
    void StartGame();               // the flame, as soon as the song has begun
    void AddScore(float landingDistance, const Platform&);
    void CollectStar(Star&);

private:
    Routine StartGameRoutine();

    FIELDS(PlinkaroGameManager, Component, player, levelGenerator, gameTheme, roundRingPool, gameController, view,
           display)
    OPERATIONS(Replay)
};

}
