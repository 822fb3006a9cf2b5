#pragma once
#include "game/catalogue/song.h"
#include "game/cosmetics/character_resource.h"

namespace turnsong {

// An item in the wardrobe, and its price.
struct Offer {
    ResourcePtr thing;
    std::string name, description; // in the player's language
    int coin = 0;                  // price in coins; 0 if an ad unlocks the item, or it comes from an event
    bool isForOneSong = false;     // only used in the next song
    SongPtr song;                  // the song whose stage or music this is, or null
};

// Returns all items of a kind that the player has or can get, in the wardrobe's order. For the kinds "MAP-" and "SONG-"
// these are songs, as the player can choose their stages and their music. `price` doesn't apply to singers, which have
// their own prices.
std::vector<Offer> OffersOf(const std::string& selectId, int price);

bool IsSinger(const std::string& kind); // whether these items are singers, for any of the places on the stage

}
