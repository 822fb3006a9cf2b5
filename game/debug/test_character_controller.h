#pragma once
#include "engine/input/input.h"
#include "game/gameplay/stage/character.h"

namespace engine {
NAMED_VALUES(Key, Back, Enter, Backspace, Delete, Left, Right, Up, Down, Space, Digit0, Digit1, Digit2, Lane1, Lane2,
             Lane3, Lane4, Lane5, Lane6, Lane7, Lane8)
}

namespace turnsong {

// For authors of singers: keys play the animations of the singer in the scene, who also dances to the BPMTick of this
// object. The arrow keys are the lanes. The keys 0, 1 and 2 choose what the arrow keys do: hold a note, sing, or miss.
class TestCharacterController : public Component {
public:
    // set in the scene: each key plays the animation with the same index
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
