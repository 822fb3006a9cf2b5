#pragma once
#include "game/gameplay/stage/character.h"

namespace turnsong {

// The ghost of a singer. It sings the notes that are struck together with the singer's own one, stands right behind it,
// and is seen only while it sings.
class SubCharacter : public Character {
public:
    static SubCharacter& Of(Character& singer); // made when it is first asked for

protected:
    void LateStep() override;

private:
    static SubCharacter* Make(Character& singer);
    void CopyProperty(const Character& singer);

    FIELDS(SubCharacter, Character)
};

}
