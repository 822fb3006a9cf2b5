#pragma once
#include "engine/scene/template.h"
#include "game/ui/widgets/tab_controller.h"

namespace turnsong {

// A tab of the wardrobe, with the settings of its list. Other screens open it by its object's name, such as "Note".
class WardrobeTab : public TabHeader {
public:
    // ---- set in the template
    std::string selectId; // the ItemKind of its items
    std::string title;    // title of the page while this tab is open
    std::string guide;    // a hint, shown unless the selected item has one of its own; may be empty
    int coin = 0;         // price of each item; singers have their own prices
    std::vector<std::string> listSpriteDefault;   // items that every player has, besides the first in the list
    bool isShowAvatarWhenLocked = false;          // shows the icons of locked items instead of previewing them
    TemplateWith<"CharacterSelectCell"> cellView; // an item in the list
    Ref<TabHeader> within;                        // a tab above this one that is highlighted with it; may be missing

    void Open();

private:
    FIELDS(WardrobeTab, TabHeader, selectId, title, guide, coin, listSpriteDefault, isShowAvatarWhenLocked, cellView,
           within)
    OPERATIONS(Open)
};

}
