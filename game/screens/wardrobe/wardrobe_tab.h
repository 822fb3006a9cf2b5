#pragma once
#include "engine/scene/template.h"
#include "game/ui/widgets/tab_controller.h"

namespace turnsong {

// A tab of the wardrobe, and what is special about its list. Its object has the name that others ask for it by: "Note".
class WardrobeTab : public TabHeader {
public:
    // ---- set in the scene
    std::string selectId;                         // of the kind: what the stored keys of its things begin with
    std::string title;                            // of the page
    std::string guide;                            // about its usual thing; may be missing
    int coin = 0;                                 // price of each; singers have their own
    TemplateWith<"CharacterSelectCell"> cellView; // what a thing looks like in the list
    Ref<TabHeader> within;                        // lit with it

    void Open();

private:
    FIELDS(WardrobeTab, TabHeader, selectId, title, guide, coin, cellView, within)
    OPERATIONS(Open)
};

}
