#pragma once
#include "game/core/singleton.h"
#include "game/modes/hop/camera_follow.h"
#include "game/modes/hop/game_theme.h"
#include "game/modes/hop/player.h"

namespace turnsong {

class PlinkaroGameUI;

// Sets up each attempt in the hopping mode, and scores landings and stars.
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

    int starCount = 0; // collected in this attempt

    void InitGame(float startTime); // sets up road, flame and colours, once the song is loaded
    void Replay();                  // restarts the song, see PlinkaroGameController::Restart
    void StartGame();               // lets the flame move as soon as the song has started
    void AddScore(float landingDistance, const Platform&);
    void CollectStar(Star&);

private:
    Routine StartGameRoutine();

    FIELDS(PlinkaroGameManager, Component, player, levelGenerator, gameTheme, roundRingPool, gameController, view,
           display)
    OPERATIONS(Replay)
};

}
