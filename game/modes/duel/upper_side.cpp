#include "game/modes/duel/upper_side.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"

namespace turnsong {

REGISTER(UpperSide)

void UpperSide::Step() {
    const float middle = float(The<Renderer>().Height()) / 2;
    for (const Touch& touch : The<Input>().touches) {
        const bool isHis = touch.phase == TouchPhase::Began && !touch.IsTaken() && touch.place.y > middle;
        if (isHis && touch.IsOfLaneKey() == isTurned) TurnRound();
    }
}

void UpperSide::TurnRound() {
    isTurned = !isTurned;
    object->rotation.z = isTurned ? 180 : 0;
    for (const auto& other : others)
        if (other) other->rotation.z = object->rotation.z;
    for (const auto& part : object->children) part->position.y *= -1;
}

}
