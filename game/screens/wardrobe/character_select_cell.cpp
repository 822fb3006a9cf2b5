#include "game/screens/wardrobe/character_select_cell.h"
#include "engine/base/register.h"
#include "game/assets/download_manager.h"
#include "game/catalogue/song.h"
#include "game/core/game_config.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

REGISTER(CharacterSelectCell)

// Refreshes after every change, because by the end of a download another cell may show the item.
void CharacterSelectCell::Wake() {
    if (const auto& manager = DownloadManager::Instance) manager->onChanged.Add(this, [this] { RefreshDownload(); });
}

static std::string CaptionOf(const Offer& offer) {
    if (!offer.song) return offer.name;
    return Format(Translate("Week {0}\n---------\n{1}"), offer.song->week, offer.name);
}

void CharacterSelectCell::Show(const Offer& offer) {
    resource = offer.thing;
    UiObjectUtils::ShowPicture(*image, resource->Icon());
    if (text) text->text = CaptionOf(offer);
    RefreshDownload();
}

void CharacterSelectCell::UpdateStatus(bool isLocked, bool isSelected, bool isInUse) {
    gLock->SetActive(isLocked);
    gSelect->SetActive(isSelected);
    gInUse->SetActive(isInUse);
}

void CharacterSelectCell::RefreshDownload() {
    if (!resource || !downloadButton) return;
    const bool isOffered = GameConfig::ENABLE_DOWNLOAD_CHARACTER_BUTTON >= 1 && !resource->IsDownloaded();
    downloadButton->object->SetActive(isOffered);
    downloadButton->iconLoading->SetActive(isOffered && DownloadManager::Instance->IsDownloadingCharacter(*resource));
}

void CharacterSelectCell::OnClickDownloadButton() {
    if (resource) DownloadManager::Instance->DownloadCharacter(resource);
}

}
