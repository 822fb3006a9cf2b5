#pragma once
#include "engine/draw/picture.h"
#include "engine/sound/sound.h"
#include <span>

namespace turnsong {
using namespace engine;

// How the instruments of a singer sound in one song.
struct CharacterSongData {
    std::string songId;
    std::vector<int> instOffsets;

    FIELDS(CharacterSongData, NoBase, songId, instOffsets)
};

// One who can be given any song: with a voice of his own, or with an instrument for each lane.
struct CharacterData {
    std::string characterID; // of his template in `chars_test_sim/`, and part of stored keys
    std::string title;       // that players read
    std::shared_ptr<Picture> characterIcon;
    std::vector<std::string> songIds; // the first one opens with him

    std::vector<std::shared_ptr<Sound>> voices;
    std::vector<int> commonInstOffsets; // the keys at which they sound as they were recorded
    std::vector<CharacterSongData> instOffsets;

    std::span<const int> GetInstOffsets(const std::string& songId) const;

    FIELDS(CharacterData, NoBase, characterID, title, characterIcon, songIds, voices, commonInstOffsets, instOffsets)
};

// All of them, in the order in which they are shown. The session knows the chosen one by his place here.
class CharacterConfig : public Asset {
public:
    std::vector<CharacterData> characterData;

    static const CharacterData& Selected(); // throws when there is nobody

    FIELDS(CharacterConfig, Asset, characterData)
};

}
