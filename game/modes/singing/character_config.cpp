#include "game/modes/singing/character_config.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

REGISTER(CharacterSongData)
REGISTER(CharacterData)
REGISTER(CharacterConfig)
STAND_IN(CharacterConfig, std::make_shared<CharacterConfig>)

std::span<const int> CharacterData::GetInstOffsets(const std::string& songId) const {
    const auto own = std::ranges::find(instOffsets, songId, &CharacterSongData::songId);
    return own == instOffsets.end() ? commonInstOffsets : own->instOffsets;
}

const CharacterData& CharacterConfig::Selected() {
    const auto all = The<Resources>().Find<CharacterConfig>("CharacterConfig");
    const auto index = std::size_t(TheLevel().currentCharacterIndex);
    if (!all || index >= all->characterData.size()) throw std::runtime_error("There is nobody to sing");
    return all->characterData[index];
}

}
