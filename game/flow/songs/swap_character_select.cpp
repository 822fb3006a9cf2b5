#include "game/flow/songs/swap_character_select.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/analytics.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/watch_ad.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

static std::shared_ptr<Picture> FaceOfChosen(const std::string& prefix, const std::shared_ptr<Picture>& own) {
    const ResourcePtr chosen = Wardrobe::HasChosen(prefix) ? Wardrobe::Instance().InUse(prefix) : nullptr;
    const auto face = chosen ? chosen->Icon() : nullptr;
    return face ? face : own;
}

std::shared_ptr<Picture> FaceOfPlayer(const Song& song) { return FaceOfChosen("", song.myCharacterIcon); }

std::shared_ptr<Picture> FaceOfOpponent(const Song& song) {
    return FaceOfChosen(ItemKind::OPPONENT, song.opCharacterIcon);
}

// Updates the faces when the player changes singers, because the wardrobe can be opened on top of a song list.
void SwapCharacterSelect::Wake() {
    Wardrobe::Instance().onPutOn.Add(this, [this] {
        if (song) ShowFaces();
    });
}

void SwapCharacterSelect::ShowFaces() {
    UiObjectUtils::ShowPicture(*char1Image, FaceOfPlayer(*song));
    UiObjectUtils::ShowPicture(*char2Image, song->opCharacterIcon);
    for (const auto& image : {char1Image, char2Image}) UiObjectUtils::FitHeightToSpriteAspect(*image);
}

void SwapCharacterSelect::Init(SongPtr shown) {
    song = std::move(shown);
    ShowFaces();
    Select(false);
    gLockChar2->SetActive(!song->IsSwapCharacterUnlocked());
}

void SwapCharacterSelect::Select(bool isSwapped) {
    isSwapCharacter = isSwapped;
    gSelect1->SetActive(!isSwapped);
    gSelect2->SetActive(isSwapped);
}

void SwapCharacterSelect::SelectChar2() {
    if (song->IsSwapCharacterUnlocked()) return Select(true);
    WatchAdFor({this, [this, asked = song] { Unlock(asked); }});
}

// Called after the advert. By then, the row may show another song.
void SwapCharacterSelect::Unlock(const SongPtr& asked) {
    asked->UnlockSwapCharacter();
    The<Analytics>().Note("SwapCharacter:Unlock:" + asked->id);
    if (asked != song) return;
    gLockChar2->SetActive(false);
    Select(true);
}

void SwapCharacterSelect::SwapCharacter() {
    if (isSwapCharacter) SelectChar1();
    else SelectChar2();
}

REGISTER(SwapCharacterSelect)

}
