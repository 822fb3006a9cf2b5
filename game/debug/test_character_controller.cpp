#include "game/debug/test_character_controller.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/scene/game.h"

namespace turnsong {

constexpr Key directions[] = {Key::Left, Key::Down, Key::Up, Key::Right};

void TestCharacterController::Start() {
    character = object->game->Find<Character>();
    if (character) object->Need<BPMTick>().Add(character->object);
}

void TestCharacterController::Step() {
    if (!character) return;
    const Input& input = The<Input>();
    if (input.IsPressed(Key::Digit0)) mode = Mode::Hold;
    if (input.IsPressed(Key::Digit1)) mode = Mode::Sing;
    if (input.IsPressed(Key::Digit2)) mode = Mode::Miss;
    for (int i = 0; i < 4; ++i)
        if (input.IsPressed(directions[i])) PressDirection(i);
    for (int i = 0; i < 4; ++i)
        if (mode == Mode::Hold && std::ranges::find(input.released, directions[i]) != input.released.end())
            character->SingLongEnd(i);
    for (std::size_t i = 0; i < std::min(specialKeys.size(), specialAnims.size()); ++i)
        if (input.IsPressed(specialKeys[i])) character->PlayAnimationByName(specialAnims[i]);
}

void TestCharacterController::PressDirection(int direction) {
    if (mode == Mode::Hold) character->SingLongStart(direction);
    else if (mode == Mode::Sing) character->Sing(direction);
    else character->MissNote(direction);
}

REGISTER(TestCharacterController)

}
