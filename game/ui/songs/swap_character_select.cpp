#include "game/ui/songs/swap_character_select.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/analytics.h"
#include "game/cosmetics/wardrobe.h"
#include "game/ui/flow/watch_ad.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

std::shared_ptr<Picture> FaceOfPlayer(const Song& song) {
    const ResourcePtr chosen = Wardrobe::HasChosen("") ? Wardrobe::Instance().InUse("") : nullptr;
    return chosen && chosen->iconSprite ? chosen->iconSprite : song.myCharacterIcon;
}

void SwapCharacterSelect::Init(SongPtr shown) {
    song = std::move(shown);
    if (const auto face = FaceOfPlayer(*song)) char1Image->picture = face;
    if (song->opCharacterIcon) char2Image->picture = song->opCharacterIcon;
    for (const auto& image : {char1Image, char2Image}) UiObjectUtils::FitHeightToSpriteAspect(*image);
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

// The row may show another song by now.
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
