#pragma once
#include "engine/base/record.h"
#include <algorithm>
#include <optional>

namespace turnsong {
using namespace engine;

// The game modes. Stored keys and scene files contain their names.
enum class GameMode {
    FreePlay,
    StoryMode,
    EventMode,
    Challenge,
    PlinkaroFreePlay,     // tile hopping
    FreePlayShottingGame, // shooting
    CharacterTest,        // Solo
    FreePlayNoteUp,       // notes rise
    StoryModeNoteUp,
    TwoZorbel, // a duel on one screen
    Food,
    CharacterTestV2, // a cappella
    FreePlayLandscape,
    FreePlayNoteUpLandscape,
    PracticeFreePlay
};
NAMED_VALUES(GameMode, FreePlay, StoryMode, EventMode, Challenge, PlinkaroFreePlay, FreePlayShottingGame, CharacterTest,
             FreePlayNoteUp, StoryModeNoteUp, TwoZorbel, Food, CharacterTestV2, FreePlayLandscape,
             FreePlayNoteUpLandscape, PracticeFreePlay)

enum class DifficultMode { easy, normal, hard, hell };
NAMED_VALUES(DifficultMode, easy, normal, hard, hell)

enum class NoteDirection { UP_TO_DOWN, DOWN_TO_UP };
NAMED_VALUES(NoteDirection, UP_TO_DOWN, DOWN_TO_UP)

// The value's name, or "" for a number that isn't a value of the enum.
template<class Enum> std::string NameOf(Enum value) {
    const auto names = NamesOf(value);
    const auto index = std::size_t(value);
    return index < names.size() ? std::string(names[index]) : std::string();
}

template<class Enum> std::optional<Enum> ValueNamed(std::string_view name) {
    const auto names = NamesOf(Enum());
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? std::nullopt : std::optional(Enum(found - names.begin()));
}

}
