#pragma once
#include "engine/base/signal.h"
#include "game/catalogue/song.h"
#include "game/core/game_mode.h"

namespace turnsong {

// Whether a song can be played in a mode, and what opens it for good: coins, or adverts, each of which also lets it be
// played once. The player is told how it went.
struct SongLock {
    GameMode mode;
    SongPtr song;
    std::string singer = {}; // who sings it alone: it opens for him only
    GameMode notedAs = mode; // whose event tells of its adverts: those of a result all count for the free play

    bool IsOpen() const;
    bool IsForAds() const;
    bool IsForCoins() const;
    int AdsLeft() const;

    bool CanPay() const; // false: there are too few coins, and the player was told
    bool Buy() const;    // false: it stays locked
    void WatchAd(Callback<> then) const;
    void CountAd() const;

private:
    int AdsWatched() const;
    void Open() const;
};

}
