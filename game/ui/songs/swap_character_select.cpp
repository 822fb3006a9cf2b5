#include "game/ui/songs/swap_character_select.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/analytics.h"
#include "game/ui/flow/watch_ad.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

void SwapCharacterSelect::Init(SongPtr shown) {
    song = std::move(shown);
    if (song->myCharacterIcon) char1Image->picture = song->myCharacterIcon;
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
