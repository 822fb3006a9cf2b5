#pragma once
#include "game/gameplay/stage/character.h"

namespace turnsong {

// Turns an object into a singer's ghost: a copy that sings the notes that are struck together with the singer's own.
// The ghost stands right behind the singer, and is visible only while it sings.
class SubCharacter : public Component {
public:
    static Character& Of(Character& singer); // returns a singer's ghost, which is created at the first call

protected:
    void LateStep() override;

private:
    static Character* Make(const Character& singer);

    Ref<Character> ghost;

    FIELDS(SubCharacter, Component)
};

}
