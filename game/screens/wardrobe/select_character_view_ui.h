#pragma once
#include "game/cosmetics/wardrobe.h"
#include "game/flow/mode_select_controller.h"
#include "game/screens/wardrobe/character_select.h"

namespace turnsong {

// The wardrobe, a page of the hub. It has a list for each kind of cosmetic item.
class SelectCharacterViewUI : public Component, public HubPage, public WardrobePage {
public:
    // ---- set in the template
    Ref<Label> title;
    Ref<CharacterSelect> list;

    void Open() override; // shows the list that another screen asked for, or else the player's singers
    void OpenList(const std::string& selectId) override;
    void OpenTab(WardrobeTab&);
    void Leave(); // call when the player goes back; may show an interstitial ad

private:
    void ShowTab();
    Routine DownloadThenOpen();

    Ref<WardrobeTab> current;
    std::string asked;             // selectId of the list to show when the page opens
    bool isDataDownloaded = false; // true once the download of newer collections has started
    bool isSkipped = false;        // the player has skipped that download

    FIELDS(SelectCharacterViewUI, Component, title, list)
    OPERATIONS(Leave)
};

}
