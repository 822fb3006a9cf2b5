#include "game/modes/challenge/challenge_game_controller.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"

namespace turnsong {

std::string SceneAboveChallenges() {
    const std::string& event = TheLevel().eventId;
    const bool hasScene = IsPlainName(event) && The<Resources>().FindFile("scenes/" + event + ".json");
    return hasScene ? event : SceneController::SCENE_MODE_SELECT();
}

REGISTER(ChallengeGameController)
REGISTER(DTUChallengeGameController)
REGISTER(ShootingChallengeGameController)
REGISTER(PlinkaroChallengeGameController)

}
