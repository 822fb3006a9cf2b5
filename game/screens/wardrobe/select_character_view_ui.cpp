#include "game/screens/wardrobe/select_character_view_ui.h"
#include "engine/base/register.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(WardrobeTab)
REGISTER(SelectCharacterViewUI)

void WardrobeTab::Open() { object->NeedAbove<SelectCharacterViewUI>().OpenTab(*this); }

// ---- opening a tab

void SelectCharacterViewUI::Open() {
    const std::string name = std::exchange(TheLevel().screenName, ""), selectId = std::exchange(asked, "");
    list->OfferNext(nullptr);
    WardrobeTab* tab = nullptr;
    for (WardrobeTab* one : object->GetAllBelow<WardrobeTab>(true)) {
        if (!tab && one->selectId == selectId) tab = one;
        if (one->object->name == name) tab = one;
    }
    OpenTab(*tab);
}

void SelectCharacterViewUI::OpenList(const std::string& selectId) {
    asked = selectId;
    ModeSelectController::ins->ShowPage(object->name);
}

void SelectCharacterViewUI::Leave() {
    AdsManager::ShowAdsAndLoading(false, [](bool) {}, [] {});
}

void SelectCharacterViewUI::OpenTab(WardrobeTab& tab) {
    current = &tab;
    if (isDataDownloaded || !Wardrobe::Instance().HasNewerCollections()) return ShowTab();
    isDataDownloaded = true;
    StartRoutine(DownloadThenOpen());
}

void SelectCharacterViewUI::ShowTab() {
    for (WardrobeTab* one : object->GetAllBelow<WardrobeTab>(true)) one->setActive(one->selectId == current->selectId);
    if (current->within) current->within->setActive(true);
    title->text = Translate(current->title);
    list->Open(*current);
}

// ---- downloading newer collections

Routine SelectCharacterViewUI::DownloadThenOpen() {
    SceneLoading& loading = SceneLoading::Instance();
    const auto open = [this, &loading] {
        loading.EndLoading();
        ShowTab();
    };
    const auto skip = [this, open] {
        isSkipped = true;
        open();
    };
    loading.StartLoading();
    loading.OfferToSkipDownload(Translate("Downloading data"), {this, skip});
    co_yield FrameEnd();
    co_yield Wardrobe::Instance().DownloadCollections();
    if (!isSkipped) open(); // otherwise the player may be on another screen by now
}

}
