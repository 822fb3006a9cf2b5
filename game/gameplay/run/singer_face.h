#pragma once
#include "game/gameplay/stage/character.h"

namespace turnsong {

// On the portrait of somebody who speaks: it is that of whoever stands at his place of the stage.
class SingerFace : public Component {
public:
    CharacterType place = CharacterType::Boyfriend; // set in the template

protected:
    void Enable() override;

    FIELDS(SingerFace, Component, place)
};

}
