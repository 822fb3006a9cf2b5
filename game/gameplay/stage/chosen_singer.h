#pragma once
#include "game/gameplay/stage/character.h"

namespace turnsong {

// Creates the singer that the player has chosen for a place, as an inactive child of the host. `into` stays null if the
// player hasn't chosen one, or it can't be loaded.
Routine LoadChosenSinger(Ref<Component> host, std::string prefix, Ref<Character>& into);

// For screens: shows the singer that the player has chosen, instead of a picture of the default one. The singer's feet
// are at this object's position. The singer dances to the menu's music, even while the game is paused.
class ChosenSinger : public Component {
public:
    // set in the scene
    std::string prefix;    // the kind of singer, as in ItemKind: "GF-" for a companion
    std::string animation; // if set, it is played again and again instead of a dance
    Ref<Drawable> usual;   // the picture of the default singer

    void ShowInstead(const Character&); // shows a copy of a singer from a stage

protected:
    void Wake() override;
    void Enable() override;

private:
    Routine Show();
    Routine Dance();

    Ref<Character> singer;
    bool isGiven = false; // `singer` comes from ShowInstead
    Routine showing;

    FIELDS(ChosenSinger, Component, prefix, animation, usual)
};

}
