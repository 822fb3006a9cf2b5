#include "game/screens/wardrobe/character_select.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/download_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/player_info.h"
#include "game/flow/scene_controller.h"
#include "game/flow/spending.h"
#include "game/flow/watch_ad.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/stage/character.h"
#include "game/progression/rewards/reward_system.h"
#include "game/screens/wardrobe/collection_tools.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

REGISTER(CharacterSelect)

void CharacterSelect::Wake() {
    preview->onShown.Add(this, [this](Object& shown) { ShowExtras(shown); });
    // Updates this page when the player gets an item or puts one on elsewhere. For example, a reward can pop up over
    // this page.
    const auto show = [this] {
        if (picked.thing) ShowState();
    };
    RewardSystem::ins->onItemsChanged.Add(this, show);
    Wardrobe::Instance().onPutOn.Add(this, show);
    if (!sliderBar) return;
    sliderBar->onChanged.Add(this, [this] { scroller->SetPosition({sliderBar->value, 0}); });
    scroller->onScroll.Add(this, [this] {
        sliderBar->value = scroller->Position().x; // assigned directly, because Set() would report a change
        sliderBar->Show();
    });
}

// ---- the list

void CharacterSelect::Open(const WardrobeTab& tab) {
    auto there = OffersOf(tab.selectId, tab.coin);
    if (there.empty()) return LogError("There is nothing in the wardrobe's list {}", tab.selectId);
    selectId = tab.selectId;
    guide = tab.guide;
    isShowAvatarWhenLocked = tab.isShowAvatarWhenLocked;
    offers = std::move(there);
    PlayerDataStore::SetResourceUnlocked(selectId, offers.front().thing->id, 1);
    for (const std::string& id : tab.listSpriteDefault) PlayerDataStore::SetResourceUnlocked(selectId, id, 1);
    scroller->Show(int(offers.size()), *tab.cellView->object, {this, [this](Object& row, int i) { FillCell(row, i); }});

    const std::string asked = std::exchange(TheLevel().screenId, "");
    int index = 0;
    for (const std::string& id : {asked, previewIds[selectId], IdInUse()})
        if (const int found = IndexOf(id); found >= 0) {
            index = found;
            break;
        }
    Pick(index);
    // Shows the item with its neighbours. Scrolls only if necessary, so that the default item stays visible if
    // possible.
    if (index >= scroller->LastVisible()) scroller->JumpTo(index - 1);
}

// Returns the item that the player has put on. If there is none, or it no longer exists, returns the first item, which
// is the default.
std::string CharacterSelect::IdInUse() const {
    const std::string chosen = PlayerStorage::InUse(selectId);
    const bool isThere = IndexOf(chosen) >= 0 || Wardrobe::Instance().Find(selectId, chosen);
    return isThere ? chosen : offers.front().thing->id;
}

int CharacterSelect::IndexOf(const std::string& id) const {
    const auto found = std::ranges::find(offers, id, [](const Offer& offer) { return offer.thing->id; });
    return found == offers.end() ? -1 : int(found - offers.begin());
}

void CharacterSelect::FillCell(Object& row, int index) {
    const Offer& offer = offers[std::size_t(index)];
    const ResourcePtr& thing = offer.thing;
    row.name = thing->id;
    auto& cell = row.Need<CharacterSelectCell>();
    cell.Show(offer);
    const bool isLocked = !IsAsked() && !PlayerDataStore::IsResourceUnlocked(selectId, thing->id);
    cell.UpdateStatus(isLocked, thing == picked.thing, thing->id == IdInUse());
    row.Need<Button>().onClick.Set(this, [this, index] { Pick(index); });
}

// ---- the selected item

static void TellAbout(const BaseSkill& skill) {
    CommonPopup::ins->Show(Translate(skill.skillName), skill.Information(), {}, true);
}

void CharacterSelect::Pick(int index) {
    picked = offers.at(std::size_t(index));
    previewIds[selectId] = picked.thing->id;
    tName->text = picked.name;
    tDescription->text = picked.description;
    ShowState();
    if (skillContainer) skillContainer->Show(picked.thing->UsableSkills(), {}, {ForEver(), &TellAbout});
    if (gButtonVoice) gButtonVoice->object->SetActive(false);
    CloseColorPicker();
    gButtonColours->SetActive(false);
    const bool mayLoad =
        picked.thing->IsDownloaded() && (!IsSinger(selectId) || GameConfig::ENABLE_DOWNLOAD_CHARACTER_BUTTON >= 1);
    const bool isOnlyIcon = !IsUnlocked() && (isShowAvatarWhenLocked || !mayLoad);
    preview->Show(picked.thing, isOnlyIcon);
    fetching.Stop();
    gButtonFetch->object->SetActive(false);
    if (!isOnlyIcon && picked.song && !AssetDeliveryDownload::IsLoaded(*picked.song))
        fetching = StartRoutine(OfferToFetch(picked));
}

Routine CharacterSelect::OfferToFetch(Offer offer) {
    gButtonFetch->object->SetActive(true);
    while (!AssetDeliveryDownload::IsLoaded(*offer.song)) {
        gButtonFetch->iconLoading->SetActive(DownloadManager::Instance->IsDownloadingSong(*offer.song));
        co_yield NextFrame();
    }
    gButtonFetch->object->SetActive(false);
    preview->Show(offer.thing);
}

void CharacterSelect::OnClickFetch() { DownloadManager::Instance->DownloadSong(picked.song); }

void CharacterSelect::ShowExtras(const Object& shown) {
    scroller->RefreshVisible(); // hides the cell's download button if the preview has downloaded the item
    const auto* singer = shown.Get<Character>();
    if (singer && PlayerDataStore::IsDebugMode) CharacterDataUnitTest::CheckCharacter(shown);
    if (gButtonVoice && singer && singer->HasVoiceData()) {
        gButtonVoice->object->SetActive(true);
        gButtonVoice->Show(picked.thing);
    }
    previewNoteTheme = shown.Get<NoteThemeData>();
    gButtonColours->SetActive(previewNoteTheme && picked.thing->id != DefaultId(ItemKind::NOTES));
}

void CharacterSelect::OnClickColours() {
    if (colorPicker->object->IsActive()) CloseColorPicker();
    else OpenColorPicker();
}

void CharacterSelect::OpenColorPicker() {
    if (gButtonColours->IsActive()) colorPicker->OpenCustomNoteColorDetail(*previewNoteTheme, picked.thing->id);
}

static const char* WordsOfEvent(const std::string& kind) {
    if (kind == ItemKind::NOTES) return "This note theme is received from event only!";
    return IsSinger(kind) ? "This character is received from event only!" : "This item is received from event only!";
}

void CharacterSelect::ShowState() {
    const CharacterResource& thing = *picked.thing;
    const bool isLocked = !IsUnlocked(), isWorn = thing.id == IdInUse();
    const bool isFromEvent = !thing.canUnlockByAds;
    const bool isAsked = IsAsked();
    Switch(gButtonNext, isAsked);
    gInUse->SetActive(!isLocked && isWorn);
    tInUse->text = Translate(picked.isForOneSong ? "For one song" : "In use");
    gButtonUse->SetActive(!isLocked && !isWorn);
    gButtonUnlockCoin->SetActive(isLocked && picked.coin >= 1);
    gButtonUnlockAds->SetActive(isLocked && picked.coin < 1 && !isFromEvent);
    gButtonEvent->SetActive(isLocked && isFromEvent && !thing.avaiableInEventId.empty() && thing.IsAvaiable());
    tCoinNumber->text = std::to_string(picked.coin);
    const std::string words = isAsked               ? "Your music, with the notes and the stage of this song"
                              : isFromEvent         ? WordsOfEvent(selectId)
                              : picked.isForOneSong ? "Yours for good, and chosen for one song at a time"
                                                    : guide;
    if (guideText) guideText->object->SetActive(!words.empty());
    if (guideText && !words.empty()) guideText->text = Translate(words);
    if (isAsked) {
        const bool isAny = thing.id == DefaultId(ItemKind::STAGE);
        if (isAny) tName->text = Translate("Any song");
        // Replaces the usual description, which says that the stage is used for the next song.
        tDescription->text = isAny ? Translate("Let chance pick one.") : "";
    }
    if (isAsked)
        for (const auto& other : {gInUse, gButtonUse, gButtonUnlockCoin, gButtonUnlockAds, gButtonEvent})
            other->SetActive(false);
    scroller->RefreshVisible();
}

void CharacterSelect::OfferNext(Callback<const std::string&> next) {
    onNext = std::move(next);
    if (picked.thing) ShowState();
}

// ---- unlocking it

// Captures the item, because by the end of the ad the player may have selected another item, or another kind.
void CharacterSelect::OnPreviewUnlockWithAds() {
    WatchAdFor({this, [this, kind = selectId, thing = picked.thing] { Unlock(kind, thing); }});
}

void CharacterSelect::OnUnlockWithCoin() {
    if (IsUnlocked()) return;
    if (PlayerDataStore::GetCoins() < picked.coin)
        return ToastManager::Instance().showToast(Translate("Not enough coin!"));
    AskBeforeSpending(picked.coin, picked.name, {this, [this] { Buy(); }});
}

void CharacterSelect::Buy() {
    const Offer bought = picked;
    PlayerDataStore::SpendCoins(bought.coin);
    PlayerInfoController::Instance().UpdatePlayerCoin();
    Unlock(selectId, bought.thing);
    The<Analytics>().Note("Sink:Coin:BonusCoin:UnlockCharacter" + bought.thing->id, bought.coin);
    if (bought.coin > smallSum) RewardSystem::ins->ShowAsReward(selectId, *bought.thing);
}

void CharacterSelect::Unlock(const std::string& kind, const ResourcePtr& thing) {
    PlayerDataStore::SetResourceUnlocked(kind, thing->id, 1);
    The<Analytics>().Note("Game:" + kind + "CharacterUnlock:" + thing->id, 1);
    Use(kind, thing);
    // Picking the item again renews the preview, which may have been only an icon while the item was locked.
    if (thing == picked.thing && IsOn()) Pick(IndexOf(thing->id));
    else ShowState();
}

void CharacterSelect::OnClickEvent() {
    if (!picked.thing->IsAvaiable()) {
        ShowState();
        return ToastManager::Instance().showToast(Translate("This event is over"));
    }
    TheLevel().eventService.SelectEvent(picked.thing->avaiableInEventId);
    object->NeedAbove<SceneController>().LoadScene(SceneController::SCENE_EVENT_REGULAR);
}

// ---- putting it on

bool CharacterSelect::IsUnlocked() const { return PlayerDataStore::IsResourceUnlocked(selectId, picked.thing->id); }

void CharacterSelect::OnPreviewUse() {
    Use(selectId, picked.thing);
    The<Analytics>().Note("Game:" + selectId + "CharacterSelect:" + picked.thing->id, 1);
}

void CharacterSelect::Use(const std::string& kind, const ResourcePtr& thing) {
    waiting.Stop();
    if (!IsSinger(kind) || thing->IsDownloaded()) PutOn(kind, *thing);
    else waiting = StartRoutine(UseWhenDownloaded(kind, thing));
}

Routine CharacterSelect::UseWhenDownloaded(std::string kind, ResourcePtr thing) {
    co_yield Until{[thing] { return thing->IsDownloaded(); }};
    PutOn(kind, *thing);
}

void CharacterSelect::PutOn(const std::string& kind, const CharacterResource& thing) {
    if (thing.id != Wardrobe::IdInUse(kind)) onCharacterChange.Invoke();
    Wardrobe::Instance().PutOn(kind, thing.id);
}

void CharacterSelect::Reset() {
    PlayerStorage::InUse.Delete(selectId);
    Wardrobe::Instance().onPutOn.Invoke();
}

}
