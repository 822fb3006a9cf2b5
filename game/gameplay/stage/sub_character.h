#pragma once
#include "game/gameplay/stage/character.h"

namespace turnsong {

// Makes a copy of a singer its ghost. It sings the notes that are struck together with the singer's own one, stands right
// behind it, and is seen only while it sings.
class SubCharacter : public Component {
public:
    static Character& Of(Character& singer); // made when it is first asked for

protected:
    void LateStep() override;

private:
    static Character* Make(const Character& singer);

    Ref<Character> ghost;

    FIELDS(SubCharacter, Component)
};

}
