#pragma once
#include "game/modes/challenge/challenge_run.h"
#include "game/modes/hop/plinkaro_game_controller.h"
#include "game/modes/orientation/dtu_game_controller.h"
#include "game/modes/shooting/shotting_game_controller.h"

namespace turnsong {

// Challenges can be played in four game modes. Each has a scene of its own.

class ChallengeGameController : public ChallengeRun<GameController> {
    FIELDS(ChallengeGameController, GameController)
    OPERATIONS(GoToModeSelect)
};

class DTUChallengeGameController : public ChallengeRun<DTUGameController> {
    FIELDS(DTUChallengeGameController, DTUGameController)
    OPERATIONS(GoToModeSelect)
};

class ShootingChallengeGameController : public ChallengeRun<ShottingGameController> {
    FIELDS(ShootingChallengeGameController, ShottingGameController)
    OPERATIONS(GoToModeSelect)
};

class PlinkaroChallengeGameController : public ChallengeRun<PlinkaroGameController> {
public:
    int GetDefaultCoinReward(DifficultMode) const override { return GameConfig::NUM_COIN_BONUS_EACH_SONG_CHALLENGE; }

    FIELDS(PlinkaroChallengeGameController, PlinkaroGameController)
    OPERATIONS(GoToModeSelect)
};

}
