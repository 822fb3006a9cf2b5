#pragma once
#include "engine/ui/list_view.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/skill_container_controller.h"
#include "game/screens/wardrobe/character_select_cell.h"
#include "game/screens/wardrobe/character_voice_button.h"
#include "game/screens/wardrobe/color_picker.h"
#include "game/screens/wardrobe/item_preview.h"
#include "game/screens/wardrobe/offers.h"
#include "game/screens/wardrobe/wardrobe_tab.h"
#include <map>

namespace turnsong {

// The things of one kind. The player picks one, looks at it, opens it for coins or an advert, and puts it on.
class CharacterSelect : public Component {
public:
    // ---- set in the scene
    Ref<ListView> scroller;
    Ref<ItemPreview> preview;
    Ref<Label> tName, tDescription, guideText;
    Ref<Object> gButtonUse, gButtonUnlockCoin, gButtonUnlockAds, gButtonEvent, gInUse; // one of them is seen
    Ref<Label> tCoinNumber, tInUse;
    Ref<SkillContainerController> skillContainer; // a singer's
    Ref<CharacterVoiceButton> gButtonVoice;       // of one who has a voice of his own
    Ref<ColorPicker> colorPicker;                 // of a note skin,
    Ref<Object> gButtonColours;                   // which opens it and closes it again
    Ref<Object> gButtonNext;                      // where somebody only wants to know which one it is to be
    Ref<DownloadButtonUI> gButtonFetch;           // of a song that isn't here yet: a mere look isn't worth the download

    void Open(const WardrobeTab&); // the last one that was looked at, or that is worn

    // Until the wardrobe is opened anew, a stage isn't put on: its id is told, whether the player has it or not.
    void OfferNext(Callback<const std::string&> next);
    void OnNext() { onNext(picked.thing->id); }

    void OnPreviewUse();
    void OnUnlockWithCoin();
    void OnPreviewUnlockWithAds();
    void OnClickEvent(); // from which it comes
    void OnClickColours();
    void OnClickFetch();

protected:
    void Wake() override;

private:
    std::string IdInUse() const;
    int IndexOf(const std::string& id) const; // or -1
    void FillCell(Object& row, int index);
    void Pick(int index);
    void ShowState();
    void ShowExtras(const Object& shown);
    Routine OfferToFetch(Offer);

    bool IsAsked() const { return onNext && selectId == ThingKind::STAGE; } // by OfferNext

    bool IsUnlocked() const;
    void Buy();
    void Unlock(const std::string& kind, const ResourcePtr&);
    void Use(const std::string& kind, const ResourcePtr&); // as soon as it is on the device
    Routine UseWhenDownloaded(std::string kind, ResourcePtr);
    void PutOn(const std::string& kind, const CharacterResource&);

    std::string selectId; // of the kind: what its stored keys begin with
    std::vector<Offer> offers;
    Offer picked;
    std::map<std::string, std::string> previewIds; // what was looked at last, by kind
    Routine waiting, fetching;
    Callback<const std::string&> onNext;
    std::string guide; // of the tab, about its usual thing

    FIELDS(CharacterSelect, Component, scroller, preview, tName, tDescription, guideText, gButtonUse, gButtonUnlockCoin,
           gButtonUnlockAds, gButtonEvent, gInUse, tCoinNumber, tInUse, skillContainer, gButtonVoice, colorPicker,
           gButtonNext, gButtonFetch, gButtonColours)
    OPERATIONS(OnPreviewUse, OnUnlockWithCoin, OnPreviewUnlockWithAds, OnClickEvent, OnNext, OnClickColours,
               OnClickFetch)
};

}
