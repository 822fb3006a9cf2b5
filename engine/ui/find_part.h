#pragma once
#include "engine/scene/game.h"
#include <optional>
#include <string_view>

namespace engine {

// Whether an object has this name, or a path that ends with it: "menu/play".
bool IsCalled(const Object&, std::string_view path);

// The centre of the first active object with this name or path, in screen pixels.
std::optional<Vec2> FindOnScreen(Game&, std::string_view path);

}
