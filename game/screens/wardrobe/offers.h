#pragma once
#include "game/catalogue/song.h"
#include "game/cosmetics/character_resource.h"

namespace turnsong {

// Something that the wardrobe shows, and what it costs.
struct Offer {
    ResourcePtr thing;
    std::string name, description; // in the player's language
    int coin = 0;                  // 0: it opens for an advert, or comes from an event
    bool isForOneSong = false;     // it is worn in the next one only
    SongPtr song;                  // whose stage or music it is
};

// All of a kind that the player has or can get, in order. Songs are there for their stages ("MAP-") and their music
// ("SONG-"). The price is for each; singers have their own.
std::vector<Offer> OffersOf(const std::string& selectId, int price);

}
