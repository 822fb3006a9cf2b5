#pragma once
#include "game/gameplay/stage/character.h"

namespace turnsong {

// For a portrait in a dialogue: shows the face of the character that stands at this place of the stage.
class SingerFace : public Component {
public:
    CharacterType place = CharacterType::Boyfriend; // set in the template

protected:
    void Enable() override;

    FIELDS(SingerFace, Component, place)
};

}
