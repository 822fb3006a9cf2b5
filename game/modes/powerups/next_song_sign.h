#pragma once
#include "game/modes/powerups/boost_item.h"

namespace turnsong {

// Shows pictures of the boosts and cosmetics that the player has chosen for the next song only. If there is only one,
// its name is shown, too.
class NextSongSign : public BoostItemUI {
public:
    // set in the template
    Ref<Object> gTaken; // shown if anything is chosen
    std::vector<Ref<Image>> pictures;
    std::shared_ptr<Picture> usual; // placeholder for unused pictures; may be null
    Ref<Object> single, several;    // texts for one choice, and for several; may be null
    Ref<Label> name;                // name of a single choice; may be null

protected:
    void Step() override;

private:
    struct Thing {
        std::shared_ptr<Picture> picture;
        std::string name;
    };
    std::vector<Thing> Chosen() const;

    std::string shown; // what is shown now, as returned by IdsOfChosen()

    FIELDS(NextSongSign, BoostItemUI, gTaken, pictures, usual, single, several, name)
};

}
