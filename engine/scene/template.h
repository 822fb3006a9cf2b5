#pragma once
#include "engine/base/asset.h"
#include "engine/scene/object.h"

namespace engine {

// An object with all below it, read from a file: a button, a note, a whole stage. It never wakes itself.
class Template : public Asset {
public:
    std::unique_ptr<Object> object;

    FIELDS(Template, Asset)
};

// A tree of objects as a file writes it. Keys with a capital are components, those of a placed template are
// overridden, and children named like the template's are the same ones:
//
//     {"name": "lamp", "position": [0, 1.5],
//      "Sprite": {"picture": "art/lamp"},
//      "FlickeringLamp": {"light": "glow", "onEnd": [{"target": ".", "operation": "Flicker", "argument": 3}]},
//      "children": [{"name": "glow", "template": "templates/glow", "Sprite": {"color": "#ffee88"}}]}
//
// A link is a path below its own object, "." for the object itself, "/a/b" from the top of the file, or else a name
// that the file has once. What is wrong is logged with file, place and field, and left out; only a text that is no
// JSON is thrown.
std::unique_ptr<Object> ReadObject(std::string_view json, const std::string& path);

// A clone of a template among the resources; throws if there is none.
Object* Instantiate(const std::string& path, Object* parent);

}
