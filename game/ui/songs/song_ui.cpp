#include "game/ui/songs/song_ui.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_static.h"
#include "game/core/player_data_store.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/flow/player_info.h"
#include "game/ui/flow/watch_ad.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/songs/song_option_popup.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

static void Tell(const char* textId, const char* english) {
    ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText(textId, english));
}

// ---- what it shows

static bool IsForAds(const Song& song) {
    return song.unlockType == SongUnlockType::ALL || song.unlockType == SongUnlockType::BY_ADS;
}

bool SongUI::IsOpen(GameMode mode, const Song& song) {
    return PlayerDataStore::IsSongUnlocked(mode, song) || (IsForAds(song) && AdsToUnlock(mode, song) <= 0);
}

int SongUI::AdsToUnlock(GameMode mode, const Song& song) {
    if (song.unlock) return 0;
    const int all = song.IsOnline ? song.costAds : GameConfig::NUMBER_ADS_TO_UNLOCK_SONG;
    return all - PlayerDataStore::GetSongAdsWatched(mode, song.id);
}

void SongUI::SetInfo(const std::string& number, const SongPtr& shown) {
    song = shown;
    if (indexTxt) indexTxt->text = number;
    songNameTxt->text = PlayerDataStore::IsDebugMode ? number + "." + song->songName : song->songName;
    singerTxt->text = song->singer;
    if (favoriteStar) favoriteStar->setActive(PlayerDataStore::IsSongFavorite(gameMode, song->id));
    if (highScore) highScore->RefreshInfo(gameMode, song->id);
    swapCharacterSelect->Init(song);
    if (selectMode) {
        selectMode->currentDifficultMode = TheLevel().gameDifficultMode; // a row that showed another song had its own
        selectMode->UpdateTextDifficultMode();
    }
    ShowLock();
    if (downloadButton) downloadButton->Show(song);
}

void SongUI::ShowLock() {
    const bool isOpen = IsOpen(gameMode, *song);
    const bool isForCoins = song->unlockType == SongUnlockType::ALL || song->unlockType == SongUnlockType::BY_COIN;
    unlockGroup->SetActive(isOpen);
    lockGroup->SetActive(!isOpen);
    if (mainBackground) mainBackground->color = backgroundColor[isOpen];
    unlockButton->SetActive(IsForAds(*song));
    numAdsRemainText->text = Format("x{}", AdsToUnlock(gameMode, *song));
    unlockByCoinObject->SetActive(isForCoins && GameConfig::IS_COIN_SYSTEM_ENABLED >= 1);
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

// ---- the way into the song

// Difficulty and side are those of the moment in which the button was pressed.
void SongUI::Prepare(void (SongUI::*then)(const SongPtr&)) {
    LevelController& level = TheLevel();
    level.timeStartLoadGame = The<Clock>().Real();
    if (selectMode) level.gameDifficultMode = selectMode->currentDifficultMode;
    level.isSwapCharacter = swapCharacterSelect->isSwapCharacter;
    level.ResetCustomSong();
    object->GetAbove<SceneController>()->PrepareSong(song,
                                                     {this, [this, then, pressed = song] { (this->*then)(pressed); }});
}

void SongUI::Play() { Prepare(&SongUI::StartSong); }
void SongUI::OnClickUnlockByCoin() { Prepare(&SongUI::Buy); }
void SongUI::viewAdsToUnlock() { Prepare(&SongUI::WatchAdToUnlock); }

void SongUI::StartSong(const SongPtr& chosen) {
    AudioManager2::Instance().StopBGM();
    object->GetAbove<SceneController>()->EnterSong(
        {.song = chosen, .mode = gameMode, .difficulty = TheLevel().gameDifficultMode, .isShowAdsBeforeScene = true});
    The<Analytics>().Note(NameOf(gameMode) + ":PlaySong:" + chosen->id);
}

void SongUI::Buy(const SongPtr& chosen) {
    if (!IsOpen(gameMode, *chosen)) {
        if (PlayerDataStore::GetCoins() < chosen->GetCoinPrice()) return Tell("text_3004", "Not enough coin!");
        PlayerDataStore::SpendCoins(chosen->GetCoinPrice());
        PlayerInfoController::Instance().UpdatePlayerCoin();
        Unlock(chosen);
    }
    StartSong(chosen);
}

void SongUI::WatchAdToUnlock(const SongPtr& chosen) {
    WatchAdFor({this, [this, chosen] { CountAd(chosen); }});
}

void SongUI::CountAd(const SongPtr& chosen) {
    PlayerDataStore::SetSongAdsWatched(gameMode, chosen->id,
                                       PlayerDataStore::GetSongAdsWatched(gameMode, chosen->id) + 1);
    if (AdsToUnlock(gameMode, *chosen) <= 0) Unlock(chosen);
    ShowLock();
    StartSong(chosen);
    The<Analytics>().Note(NameOf(gameMode) + ":WatchAds:" + chosen->id);
}

void SongUI::Unlock(const SongPtr& chosen) {
    PlayerDataStore::SetSongUnlocked(gameMode, chosen->id, 1);
    GameStatic::setLastSongsUnlock(chosen->id);
    GameStatic::countTotalNumberSongUnlock();
    Tell("text_3003", "Unlocked successfully");
    ShowLock();
}

REGISTER(SongUI)

// ---- advertised songs

void AdSongUI::SetInfo(const SongPtr& shown) {
    song = shown;
    songNameTxt->text = song->songName;
    singerTxt->text = song->singer;
}

// Its own, that of another one of its week, or the game's.
std::string AdSongUI::FindLink() const {
    if (!song->songAdsUrl.empty()) return song->songAdsUrl;
    for (const SongPtr& other : TheLevel().songDataAds->listSong)
        if (other->weekId == song->weekId && !other->songAdsUrl.empty()) return other->songAdsUrl;
    return GameConfig::DEFAULT_SONG_ADS_TARGET_URL;
}

void AdSongUI::Play() {
    const std::string link = FindLink();
    if (link.empty()) DebugLog::LogError("The advertised song {} leads nowhere", song->id);
    else The<Device>().OpenLink(link);
}

REGISTER(AdSongUI)

}
