#pragma once
#include "game/cosmetics/wardrobe.h"
#include "game/flow/mode_select_controller.h"
#include "game/screens/wardrobe/character_select.h"

namespace turnsong {

// The wardrobe, a page of the hub: a list for each kind of things that the player can wear.
class SelectCharacterViewUI : public Component, public HubPage, public WardrobePage {
public:
    // ---- set in the scene
    Ref<Label> title;
    Ref<CharacterSelect> list;

    void Open() override; // at what others have asked for, or the player's singers
    void OpenList(const std::string& selectId) override;
    void OpenTab(WardrobeTab&);
    void Leave(); // the player goes back: time for a break

private:
    void ShowTab();
    Routine DownloadThenOpen();

    Ref<WardrobeTab> current;
    std::string asked;             // for a list, before the page opens
    bool isDataDownloaded = false; // or on its way
    bool isSkipped = false;        // the player didn't wait for it

    FIELDS(SelectCharacterViewUI, Component, title, list)
    OPERATIONS(Leave)
};

}
