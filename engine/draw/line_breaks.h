#pragma once
#include "engine/draw/font.h"

namespace engine {

bool BreaksWords(std::string_view text, const TextStyle&, float width); // because one is longer than a line

}
