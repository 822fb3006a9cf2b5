#pragma once
#include "game/gameplay/stage/character.h"

namespace turnsong {

// The singer that the player has chosen for a place, made on the host and switched off. None, if he hasn't, or it can't be
// had.
Routine LoadChosenSinger(Ref<Component> host, std::string prefix, Ref<Character>& into);

// On a screen, in the place of a picture of the usual singer: whom the player has chosen. His feet are here. He dances to
// the menu's music, also while the game stands still.
class ChosenSinger : public Component {
public:
    // set in the scene
    std::string prefix;    // of the stored keys of his kind: a companion's is "GF-"
    std::string animation; // that he plays now and then instead
    Ref<Drawable> usual;   // that picture

    void ShowInstead(const Character&); // of a stage: he has sung for the player

protected:
    void Wake() override;
    void Enable() override;

private:
    Routine Show();
    Routine Dance();

    Ref<Character> singer;
    bool isGiven = false; // by ShowInstead
    Routine showing;

    FIELDS(ChosenSinger, Component, prefix, animation, usual)
};

}
