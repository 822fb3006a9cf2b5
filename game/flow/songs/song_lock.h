#pragma once
#include "engine/base/signal.h"
#include "game/catalogue/song.h"
#include "game/core/game_mode.h"

namespace turnsong {

// Checks whether a song is unlocked in a game mode, and unlocks it with coins or adverts. Each advert also lets the
// player sing the song once. Messages tell the player the outcome.
struct SongLock {
    GameMode mode;
    SongPtr song;
    std::string singer = {}; // in solo modes, the singer that the song is unlocked for
    GameMode notedAs = mode; // mode under which analytics count the adverts; FreePlay for result screens

    std::string Name() const; // names the song and the game mode, for questions before a purchase
    bool IsOpen() const;
    bool IsForAds() const;
    bool IsForCoins() const;
    int AdsLeft() const;

    bool CanPay() const; // false if there aren't enough coins; tells the player
    bool Buy() const;    // false if the song stays locked
    void WatchAd(Callback<> then) const;
    void CountAd() const;

private:
    int AdsWatched() const;
    void Open() const;
};

}
