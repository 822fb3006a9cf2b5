#pragma once
#include "engine/draw/picture.h"
#include "engine/sound/sound.h"
#include <span>

namespace turnsong {
using namespace engine;

// The tuning of a singer's instruments for one song; see CharacterData::commonInstOffsets.
struct CharacterSongData {
    std::string songId;
    std::vector<int> instOffsets;

    FIELDS(CharacterSongData, NoBase, songId, instOffsets)
};

// A singer of the Solo mode, who has a voice of their own, or an instrument for each lane.
struct CharacterData {
    std::string characterID; // name of the template in `chars_test_sim/`, and part of stored keys
    std::string title;       // shown to players
    std::shared_ptr<Picture> characterIcon;
    std::vector<std::string> songIds; // the first one is unlocked together with the singer

    std::vector<std::shared_ptr<Sound>> voices; // one instrument for each lane; null for a piano, recorded at key 60
    std::vector<int> commonInstOffsets;         // the MIDI key at which each instrument sounds as recorded
    std::vector<CharacterSongData> instOffsets; // for songs that need other keys

    std::span<const int> GetInstOffsets(const std::string& songId) const;

    FIELDS(CharacterData, NoBase, characterID, title, characterIcon, songIds, voices, commonInstOffsets, instOffsets)
};

// All singers of the Solo mode, in display order. LevelController::currentCharacterIndex is an index into this list.
class CharacterConfig : public Asset {
public:
    std::vector<CharacterData> characterData;

    static const CharacterData& Selected(); // the singer that the player chose; throws if there is none

    FIELDS(CharacterConfig, Asset, characterData)
};

}
