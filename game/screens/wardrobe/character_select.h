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

// Lists the cosmetic items of one kind. The player can preview an item, unlock it for coins or an ad, and put it on.
class CharacterSelect : public Component {
public:
    // ---- set in the scene
    Ref<ListView> scroller;
    Ref<ItemPreview> preview;
    Ref<Label> tName, tDescription;
    Ref<Label> guideText; // may be missing, like skillContainer, gButtonVoice and gButtonNext
    Ref<Object> gButtonUse, gButtonUnlockCoin, gButtonUnlockAds, gButtonEvent, gInUse; // at most one is shown
    Ref<Label> tCoinNumber, tInUse;
    Ref<SkillContainerController> skillContainer; // for singers
    Ref<CharacterVoiceButton> gButtonVoice;       // for singers with a voice of their own
    Ref<ColorPicker> colorPicker;                 // for note skins
    Ref<Object> gButtonColours;                   // opens and closes colorPicker
    Ref<Object> gButtonNext;                      // takes the place of the other buttons after OfferNext
    Ref<DownloadButtonUI> gButtonFetch;           // downloads the song that the preview needs
    Ref<Slider> sliderBar;                        // follows and moves the list; may be missing
    EventList onCharacterChange;                  // called before another item is put on

    // Selects the item that another screen has asked for, or else the one that was viewed last, or else the one in use.
    void Open(const WardrobeTab&);

    // Until the wardrobe is opened again, choosing a stage doesn't put it on, but calls `next` with its id. This also
    // works for stages that the player doesn't own.
    void OfferNext(Callback<const std::string&> next);
    void OnNext() { onNext(picked.thing->id); }

    void OnPreviewUse();
    void OnUnlockWithCoin();
    void OnPreviewUnlockWithAds();
    void OnClickEvent(); // opens the event that gives the item
    void OnClickColours();
    void OpenColorPicker(); // does nothing unless a note skin is previewed whose colours can be changed
    void CloseColorPicker() { colorPicker->CloseCustomNoteColorDetail(); }
    void OnClickFetch();
    void Reset(); // puts on the default item

protected:
    void Wake() override;

private:
    std::string IdInUse() const;
    int IndexOf(const std::string& id) const; // -1 if it isn't listed
    void FillCell(Object& row, int index);
    void Pick(int index);
    void ShowState();
    void ShowExtras(const Object& shown);
    Routine OfferToFetch(Offer);

    bool IsAsked() const { return onNext && selectId == ItemKind::STAGE; } // OfferNext applies to this list

    bool IsUnlocked() const;
    void Buy();
    void Unlock(const std::string& kind, const ResourcePtr&);
    // Puts the item on; a singer only once it is downloaded. The next song downloads other items if necessary.
    void Use(const std::string& kind, const ResourcePtr&);
    Routine UseWhenDownloaded(std::string kind, ResourcePtr);
    void PutOn(const std::string& kind, const CharacterResource&);

    std::string selectId; // the ItemKind of the listed items, which is also the prefix of their keys in the saved data
    std::vector<Offer> offers;
    Offer picked;
    std::map<std::string, std::string> previewIds; // id of the item that was viewed last, for each kind
    Ref<NoteThemeData> previewNoteTheme;           // null while something else is previewed
    Routine waiting, fetching;
    Callback<const std::string&> onNext;
    // copied from the tab
    std::string guide;
    bool isShowAvatarWhenLocked = false;

    FIELDS(CharacterSelect, Component, scroller, preview, tName, tDescription, guideText, gButtonUse, gButtonUnlockCoin,
           gButtonUnlockAds, gButtonEvent, gInUse, tCoinNumber, tInUse, skillContainer, gButtonVoice, colorPicker,
           gButtonNext, gButtonFetch, gButtonColours, sliderBar, onCharacterChange)
    OPERATIONS(OnPreviewUse, OnUnlockWithCoin, OnPreviewUnlockWithAds, OnClickEvent, OnNext, OnClickColours,
               OpenColorPicker, CloseColorPicker, OnClickFetch, Reset)
};

}
