#pragma once
#include "engine/scene/game.h"
#include <optional>
#include <string_view>

namespace engine {

// Whether an object has this name, or a path that ends with it: "menu/play".
bool IsCalled(const Object&, std::string_view path);

// The middle of the first active object that is called so, in pixels of the screen.
std::optional<Vec2> FindOnScreen(Game&, std::string_view path);

}
