#include "game/core/objects/scene_object_extensions.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/scene/game.h"

namespace turnsong {

namespace SceneObjectExtensions {

Object* FindDescendant(const Object& object, const std::function<bool(const Object&)>& test) {
    for (const auto& child : object.children) {
        if (child->IsGone()) continue;
        if (test(*child)) return child.get();
        if (Object* found = FindDescendant(*child, test)) return found;
    }
    return nullptr;
}

Object* FindDescendantByName(const Object& object, std::string_view name) {
    const auto plain = [](std::string_view text) { return ToLower(std::string(Trim(text))); };
    return FindDescendant(object,
                          [wanted = plain(name), plain](const Object& one) { return plain(one.name) == wanted; });
}

Object* FindOrCreate(const std::string& name, Object* parent, const Object* original) {
    Object& above = parent ? *parent : The<Game>().root;
    if (Object* found = above.Child(name)) return found;
    Object* created = original ? Instantiate(*original, &above) : above.AddNew(name);
    created->name = name;
    return created;
}

}

namespace CommonExtensions {

void SetParentResetScale(Object& child, Object& parent) {
    child.SetParent(&parent);
    child.scale = {1, 1, 1};
}

void DestroyAllChildren(Object& object) {
    for (std::size_t i = object.children.size(); i-- > 0;) object.children[i]->Destroy();
}

void ClearButtonListeners(Button& button) {
    button.onClick.SwitchOffCalls();
    button.onClick.RemoveAll();
}

float FitSpriteScale(Sprite& sprite, Vec2 size) {
    const Vec2 own = sprite.LocalBounds().Size();
    if (own.x <= 0 || own.y <= 0) return 0;
    const float scale = std::min(size.x / own.x, size.y / own.y);
    sprite.object->scale = {scale, scale, 1};
    return scale;
}

}

}
