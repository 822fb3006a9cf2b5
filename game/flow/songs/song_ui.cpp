#include "game/flow/songs/song_ui.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/player_data_store.h"
#include "game/flow/boards/leaderboard_client.h"
#include "game/flow/boards/screens/score_board.h"
#include "game/flow/songs/song_option_popup.h"
#include "game/flow/spending.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/in_script_text_translator_ui.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

// ---- what it shows

void SongUI::SetInfo(const std::string& number, const SongPtr& shown) {
    song = shown;
    if (indexTxt) indexTxt->text = number;
    songNameTxt->text = PlayerDataStore::IsDebugMode && !number.empty() ? number + "." + song->songName : song->songName;
    InScriptTextTranslatorUI::Show(*singerTxt, song->singer);
    if (favoriteStar) favoriteStar->setActive(PlayerDataStore::IsSongFavorite(gameMode, song->id));
    if (highScore) highScore->RefreshInfo(gameMode, song->id);
    if (swapCharacterSelect) swapCharacterSelect->Init(song);
    if (selectGameNoteDirection) selectGameNoteDirection->Init(song, gameMode);
    ShowLock();
    if (downloadButton) downloadButton->Show(song);
    if (leaderboardButton) ShowBoard();
}

bool SongUI::AllowSongLeaderboard() const {
    // While the download button is visible, it takes the place of the leaderboard button.
    const bool hasNoDownloadButton = !downloadButton || !downloadButton->object->IsActive();
    return hasNoDownloadButton && LeaderboardClient::HasBoard(*song, gameMode) &&
           PlayerDataStore::GetHighScore(gameMode, song->id) > 0;
}

void SongUI::ShowBoard() {
    const bool hasBoard = AllowSongLeaderboard();
    leaderboardButton->SetActive(hasBoard);
    plainScore->SetActive(!hasBoard);
    leaderboardScore->RefreshInfo(gameMode, song->id);
}

void SongUI::ShowLock() {
    const SongLock lock = LockOf(song);
    const bool isOpen = lock.IsOpen();
    unlockGroup->SetActive(isOpen);
    lockGroup->SetActive(!isOpen);
    if (mainBackground) mainBackground->color = backgroundColor[isOpen];
    unlockButton->SetActive(lock.IsForAds());
    numAdsRemainText->text = Format("x{}", lock.AdsLeft());
    unlockByCoinObject->SetActive(lock.IsForCoins());
    numCoinNeedText->text = std::to_string(song->GetCoinPrice());
}

void SongUI::toggleLikeSong() {
    const bool isFavorite = !PlayerDataStore::IsSongFavorite(gameMode, song->id);
    PlayerDataStore::SetSongFavorite(gameMode, song->id, isFavorite);
    favoriteStar->setActive(isFavorite);
}

void SongUI::OnClickCustomSongOptionPopup() {
    if (SongOptionPopup::ins) SongOptionPopup::ins->Show(song, gameMode);
}

void SongUI::OnClickLeaderboard() { SongLeaderboardController::OfScene().Show(song); }

// ---- starting the song

// Remembers which side was selected when the button was pressed. It is stored in `play` only once the song is ready: a
// press during another song's load is ignored, and must not change the options of that song.
void SongUI::Prepare(void (SongUI::*then)(const SongPtr&)) {
    if (!song) return LogError("Song :: {} undefined!!!", PathOf(*object));
    TheLevel().timeStartLoadGame = The<Clock>().Real();
    const bool isSwapped = swapCharacterSelect && swapCharacterSelect->isSwapCharacter;
    const auto begin = [this, then, pressed = song, isSwapped] {
        play = {.isSwapCharacter = isSwapped};
        (this->*then)(pressed);
    };
    object->NeedAbove<SceneController>().PrepareSong(song, {this, begin});
}

void SongUI::Play() { Prepare(&SongUI::StartSong); }
void SongUI::OnClickUnlockByCoin() {
    if (LockOf(song).CanPay()) Prepare(&SongUI::Buy);
}
void SongUI::viewAdsToUnlock() { Prepare(&SongUI::WatchAdToUnlock); }

void SongUI::StartSong(const SongPtr& chosen) {
    AudioManager2::Instance().StopBGM();
    const GameMode rising = ModeOf(gameMode).isLandscape ? GameMode::FreePlayNoteUpLandscape : GameMode::FreePlayNoteUp;
    object->NeedAbove<SceneController>().EnterSong(
        {.song = chosen, .mode = HasRisingNotes() ? rising : gameMode, .play = play, .isShowAdsBeforeScene = true});
    The<Analytics>().Note(EventNameOf(gameMode, &Mode::playEvent) + ":PlaySong:" + chosen->id);
}

void SongUI::Buy(const SongPtr& chosen) {
    AskBeforeSpending(chosen->GetCoinPrice(), LockOf(chosen).Name(), {this, [this, chosen] {
                                                                          if (!LockOf(chosen).Buy()) return;
                                                                          ShowLock();
                                                                          StartSong(chosen);
                                                                      }});
}

void SongUI::WatchAdToUnlock(const SongPtr& chosen) {
    LockOf(chosen).WatchAd({this, [this, chosen] {
                                ShowLock();
                                StartSong(chosen);
                            }});
}

REGISTER(SongUI)

// ---- advertised songs

void AdSongUI::SetInfo(const std::string& number, const SongPtr& shown) {
    song = shown;
    songNameTxt->text = (PlayerDataStore::IsDebugMode ? number + "." : "<color=#00FF00>[ADS]</color>") + song->songName;
    singerTxt->text = Translate(song->singer);
}

// Returns the song's own link, otherwise that of another song of its week, otherwise the link in the configuration.
std::string AdSongUI::FindLink() const {
    if (!song->songAdsUrl.empty()) return song->songAdsUrl;
    for (const SongPtr& other : TheLevel().songDataAds->listSong)
        if (other->weekId == song->weekId && !other->songAdsUrl.empty()) return other->songAdsUrl;
    return GameConfig::DEFAULT_SONG_ADS_TARGET_URL;
}

void AdSongUI::Play() {
    const std::string link = FindLink();
    if (link.empty()) DebugLog::LogError("url của bài hát quảng cáo rỗng!");
    else The<Device>().OpenLink(link);
}

REGISTER(AdSongUI)

}
