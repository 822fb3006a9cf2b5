#pragma once
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// The cosmetics that the player has chosen for a song. If one is null, the stage's own or the default one is used.
struct Outfit {
    std::array<Ref<Character>, std::size(MapData::places)> singers; // by CharacterType; not on the stage yet
    std::shared_ptr<Template> noteSkin, touchEffect, healthBar, comboText, countDown;

    // Creates the singers as inactive children of the host. A chosen opponent is used for one song only.
    static Routine Load(Ref<Component> host, bool hasSingers, Outfit& into);
};

}
