#pragma once
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// What the player has chosen to wear in a song. What is none, or can't be had, is the stage's own or the usual one.
struct Outfit {
    std::array<Ref<Character>, std::size(MapData::places)> singers; // by their place; nobody is on the stage yet
    std::shared_ptr<Template> noteSkin, touchEffect, healthBar, comboText, countDown;

    // The singers wait on the host, switched off. A chosen opponent is there for one song.
    static Routine Load(Ref<Component> host, bool hasSingers, Outfit& into);
};

}
