#include "engine/ui/find_part.h"
#include "engine/draw/camera.h"
#include "engine/ui/rect_area.h"

namespace engine {

bool IsCalled(const Object& object, std::string_view path) {
    const std::size_t slash = path.rfind('/');
    if (slash == path.npos) return object.name == path;
    return object.name == path.substr(slash + 1) && object.parent && IsCalled(*object.parent, path.substr(0, slash));
}

std::optional<Vec2> FindOnScreen(Game& game, std::string_view path) {
    for (Canvas* canvas : game.FindAll<Canvas>()) canvas->Place(); // drawing does this, but may not have happened yet
    for (Component* one : game.FindAll<Component>()) {
        if (!IsCalled(*one->object, path)) continue;
        const auto* area = one->object->Get<RectArea>();
        const Vec3 middle = area ? Vec3(area->World().Center()) : one->object->WorldPosition();
        return Camera::Of(one->object->layer).ToScreen(middle);
    }
    return {};
}

}
