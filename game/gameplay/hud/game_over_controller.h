#pragma once
#include "engine/motion/animator.h"

namespace engine {
class Sound;
}

namespace turnsong {
using namespace engine;

// The panel of a lost run. A stage can bring an animation of its own for it; else the player's character slides in.
// Its button leads to the offer of a revival.
class GameOverController : public Component {
public:
    // set in the scene
    std::vector<Ref<Object>> listGameOverObject; // what a stage's own animation replaces
    Ref<Object> charSprite, btnNext;

    Ref<Animator> animator; // of the stage, if it has one
    Vec3 charPosStart;      // in the world: where the character stood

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

// Sounds for the events of a game-over animation.
class GameOverSubstate : public Component {
public:
    std::shared_ptr<Sound> deathSound, loopSound, endSound;

    void firstDeath();
    void coolStartDeath(); // music from then on
    void endBullshit();    // and other music

    FIELDS(GameOverSubstate, Component, deathSound, loopSound, endSound)
    OPERATIONS(firstDeath, coolStartDeath, endBullshit)
};

}
