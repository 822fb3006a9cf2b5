#include "game/modes/duel/two_zorbel_song_ui.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

constexpr int minFlips = 15, maxFlips = 30; // how often a random choice changes before it stops

// Duels have no high scores, and their notes always move both ways.
void TwoZorbelSongUI::SetInfo(const std::string& number, const SongPtr& shown) {
    SongUI::SetInfo(number, shown);
    if (highScore) highScore->object->SetActive(false);
    if (selectGameNoteDirection) selectGameNoteDirection->object->SetActive(false);
}

void TwoZorbelSongUI::StartSong(const SongPtr& chosen) { TwoZorbelSongUIDetail::ins->Show(*this, chosen); }

void TwoZorbelSongUI::StartPlaySong(const SongPtr& chosen) {
    AudioManager2::Instance().PlaySFX("confirmMenu");
    SongUI::StartSong(chosen);
}

void TwoZorbelSongUIDetail::Show(TwoZorbelSongUI& row, const SongPtr& chosen) {
    currentSongUI = &row;
    song = chosen;
    UiObjectUtils::ShowPicture(*character1, FaceOfPlayer(*song));
    UiObjectUtils::ShowPicture(*character2, FaceOfOpponent(*song));
    for (const auto& face : {character1, character2}) UiObjectUtils::FitHeightToSpriteAspect(*face);
    Select(TheLevel().isSelectPlayer1);
    btnPlay->isInteractable = true;
    container->SetActive(true);
}

void TwoZorbelSongUIDetail::Hide() {
    picking.Stop();
    container->SetActive(false);
}

void TwoZorbelSongUIDetail::Select(bool isFirstBelow) {
    TheLevel().isSelectPlayer1 = isFirstBelow;
    for (const auto& sign : selectCharacter1) sign->SetActive(isFirstBelow);
    for (const auto& sign : selectCharacter2) sign->SetActive(!isFirstBelow);
    character1->object->rotation = {0, 0, isFirstBelow ? 0.0f : 180.0f};
    character2->object->rotation = {0, 0, isFirstBelow ? 180.0f : 0.0f};
}

void TwoZorbelSongUIDetail::SelectCharacter1() {
    if (!picking.IsRunning()) Select(true);
}

void TwoZorbelSongUIDetail::SelectCharacter2() {
    if (!picking.IsRunning()) Select(false);
}

void TwoZorbelSongUIDetail::SelectRandomCharacter() {
    if (!picking.IsRunning()) picking = StartRoutine(RandomPick());
}

Routine TwoZorbelSongUIDetail::RandomPick() {
    btnPlay->isInteractable = false;
    const int flips = The<Random>().Range(minFlips, maxFlips + 1);
    for (int i = 0; i < flips; ++i) {
        Select(i % 2 == 0);
        co_yield WaitSeconds(GameConfig::ANIM_TIME);
    }
    co_yield WaitSeconds(GameConfig::ANIM_TIME);
    btnPlay->isInteractable = true;
}

void TwoZorbelSongUIDetail::PlaySong() {
    if (!picking.IsRunning() && currentSongUI) currentSongUI->StartPlaySong(song);
}

REGISTER(TwoZorbelSongUI)
REGISTER(TwoZorbelSongUIDetail)

}
