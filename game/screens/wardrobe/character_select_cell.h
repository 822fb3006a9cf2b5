#pragma once
#include "engine/ui/controls.h"
#include "game/assets/download_button_ui.h"
#include "game/screens/wardrobe/offers.h"

namespace turnsong {

// An item in the wardrobe's list.
class CharacterSelectCell : public Component {
public:
    // set in the template
    Ref<Image> image;
    Ref<Object> gLock, gSelect, gInUse;   // shown if it is locked, selected, or in use
    Ref<DownloadButtonUI> downloadButton; // may be missing
    Ref<Label> text;                      // the item's name, and the week of a song; may be missing

    void Show(const Offer&);
    void UpdateStatus(bool isLocked, bool isSelected, bool isInUse);
    void OnClickDownloadButton();

protected:
    void Wake() override;

private:
    void RefreshDownload();

    ResourcePtr resource;

    FIELDS(CharacterSelectCell, Component, image, gLock, gSelect, gInUse, downloadButton, text)
    OPERATIONS(OnClickDownloadButton)
};

}
