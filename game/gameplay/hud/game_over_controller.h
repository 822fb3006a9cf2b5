#pragma once
#include "engine/motion/animator.h"

namespace engine {
class Sound;
}

namespace turnsong {
using namespace engine;

// The game-over panel. A stage can have its own animation for it; otherwise the player's character slides in. The
// button leads to the offer of a revival.
class GameOverController : public Component {
public:
    // set in the template
    std::vector<Ref<Object>> listGameOverObject; // hidden if the stage has its own animation
    Ref<Object> charSprite, btnNext;

    Ref<Animator> animator; // the stage's animation; null if it has none
    Vec3 charPosStart;      // world position of the character on the stage

    void OnClickNextBtn();

protected:
    void Enable() override;
    void Disable() override;

private:
    void ShowWhoHasSung() const;
    void CloseAndOfferRevival();

    FIELDS(GameOverController, Component, listGameOverObject, charSprite, btnNext)
    OPERATIONS(OnClickNextBtn)
};

// Sounds that the events of a game-over animation play.
class GameOverSubstate : public Component {
public:
    std::shared_ptr<Sound> deathSound, loopSound, endSound;

    void firstDeath();
    void coolStartDeath(); // starts the game-over music
    void endBullshit();    // starts the closing music

    FIELDS(GameOverSubstate, Component, deathSound, loopSound, endSound)
    OPERATIONS(firstDeath, coolStartDeath, endBullshit)
};

}
