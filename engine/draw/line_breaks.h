#pragma once
#include "engine/draw/font.h"

namespace engine {

// True if lines end within words, because a word is longer than a line.
bool BreaksWords(std::string_view text, const TextStyle&, float width);

}
