#include "game/flow/songs/song_lock.h"
#include "engine/device/analytics.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/core/mode_table.h"
#include "game/core/player_data_store.h"
#include "game/flow/player_info.h"
#include "game/flow/watch_ad.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

static void Tell(const char* textId, const char* english) {
    ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText(textId, english));
}

// In free play, songs with rising notes are started from the rows of the same songs with falling notes, and need no
// unlock of their own.
static GameMode UnlockModeOf(GameMode mode) {
    if (mode == GameMode::FreePlayNoteUpLandscape) return GameMode::FreePlayLandscape;
    return mode == GameMode::FreePlayNoteUp ? GameMode::FreePlay : mode;
}

std::string SongLock::Name() const {
    return Format("{} ({})", song->songName, Translate(ModeOf(UnlockModeOf(mode)).title));
}

bool SongLock::IsForAds() const {
    return song->unlockType == SongUnlockType::ALL || song->unlockType == SongUnlockType::BY_ADS;
}

bool SongLock::IsForCoins() const {
    const bool isSold = song->unlockType == SongUnlockType::ALL || song->unlockType == SongUnlockType::BY_COIN;
    return isSold && GameConfig::IS_COIN_SYSTEM_ENABLED >= 1;
}

bool SongLock::IsOpen() const {
    const bool isUnlocked = singer.empty() ? PlayerDataStore::IsSongUnlocked(UnlockModeOf(mode), *song)
                                           : PlayerDataStore::IsCharacterTestSongUnlocked(song->id, singer);
    const bool isGift = song->IsOnline && song->costAds <= 0;
    return isGift || isUnlocked || (IsForAds() && AdsLeft() <= 0);
}

int SongLock::AdsWatched() const {
    return singer.empty() ? PlayerDataStore::GetSongAdsWatched(UnlockModeOf(mode), song->id)
                          : PlayerDataStore::GetCharacterTestSongAdsWatched(song->id, singer);
}

int SongLock::AdsLeft() const {
    if (song->unlock) return 0;
    const int all = song->IsOnline ? song->costAds : GameConfig::NUMBER_ADS_TO_UNLOCK_SONG;
    return all - AdsWatched();
}

bool SongLock::CanPay() const {
    if (PlayerDataStore::GetCoins() >= song->GetCoinPrice()) return true;
    Tell("text_3004", "Not enough coin!");
    return false;
}

bool SongLock::Buy() const {
    if (IsOpen()) return true;
    if (!CanPay()) return false;
    PlayerDataStore::SpendCoins(song->GetCoinPrice());
    PlayerInfoController::Instance().UpdatePlayerCoin();
    Open();
    return true;
}

void SongLock::WatchAd(Callback<> then) const {
    WatchAdFor({ForEver(), [lock = *this, then = std::move(then)] {
                    lock.CountAd();
                    if (lock.AdsLeft() <= 0) lock.Open();
                    then();
                }});
}

void SongLock::CountAd() const {
    if (singer.empty()) PlayerDataStore::SetSongAdsWatched(UnlockModeOf(mode), song->id, AdsWatched() + 1);
    else PlayerDataStore::SetCharacterTestSongAdsWatched(song->id, singer, AdsWatched() + 1);
    const std::string what = singer.empty() ? song->id : singer + ":" + song->id;
    The<Analytics>().Note(EventNameOf(notedAs, &Mode::adEvent) + ":WatchAds:" + what);
}

void SongLock::Open() const {
    if (singer.empty()) PlayerDataStore::SetSongUnlocked(UnlockModeOf(mode), song->id, 1);
    else PlayerDataStore::SetCharacterTestSongUnlocked(song->id, singer, 1);
    GameStatic::setLastSongsUnlock(song->id);
    GameStatic::countTotalNumberSongUnlock();
    Tell("text_3003", "Unlocked successfully");
}

}
