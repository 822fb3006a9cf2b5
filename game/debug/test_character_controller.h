#pragma once
#include "engine/input/input.h"
#include "game/gameplay/stage/character.h"

namespace engine {
NAMED_VALUES(Key, Back, Enter, Backspace, Delete, Left, Right, Up, Down, Space, Digit0, Digit1, Digit2, Lane1, Lane2,
             Lane3, Lane4, Lane5, Lane6, Lane7, Lane8)
}

namespace turnsong {

// For those who make singers: keys try the poses of the one that stands in the scene, while he dances to the beat that is
// beside this. The arrows are the lanes. 0: they hold a note, 1: they sing, 2: they miss.
class TestCharacterController : public Component {
public:
    // set in the scene, in pairs
    std::vector<Key> specialKeys{Key::Space};
    std::vector<std::string> specialAnims{"jump"};

protected:
    void Start() override;
    void Step() override;

private:
    void PressDirection(int direction);

    enum class Mode { Hold, Sing, Miss };
    Ref<Character> character;
    Mode mode = Mode::Hold;

    FIELDS(TestCharacterController, Component, specialKeys, specialAnims)
};

}
