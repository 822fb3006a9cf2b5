#pragma once
#include "game/modes/powerups/boost_item.h"

namespace turnsong {

// Shows what was chosen for the next song only, help and things to wear. Several have their pictures, a single one its
// name, too.
class NextSongSign : public BoostItemUI {
public:
    // set in the template
    std::vector<Ref<Image>> pictures;
    std::shared_ptr<Picture> usual; // where nothing was chosen; may be missing
    Ref<Object> single, several;    // what is written beside one, and beside more; may be missing
    Ref<Label> name;                // of a single one; may be missing

protected:
    void Step() override;

private:
    struct Thing {
        std::shared_ptr<Picture> picture;
        std::string name;
    };
    std::vector<Thing> Chosen() const;

    std::string shown; // the ids of what is shown now

    FIELDS(NextSongSign, BoostItemUI, pictures, usual, single, several, name)
};

}
