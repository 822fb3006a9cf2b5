#pragma once
#include "engine/base/asset.h"
#include "engine/scene/object.h"
#include <algorithm>

namespace engine {

// An object with all below it, read from a file: a button, a note, a whole stage. It never wakes itself.
class Template : public Asset {
public:
    std::unique_ptr<Object> object;

    FIELDS(Template, Asset)
};

// The name of a component, for the type below.
template<std::size_t size> struct PartName {
    constexpr PartName(const char (&from)[size]) { std::ranges::copy(from, text); }
    char text[size];
};

bool Carries(const Template&, std::string_view part); // and logs it if not

// A template that needs such a component. Where a file names another one, that is logged, and left out. Like a Ref, one
// that is missing throws when it is used: its component stops, and not the game.
//     TemplateWith<"HealthBar"> healthBarCustom;
template<PartName part> class TemplateWith : public std::shared_ptr<Template> {
public:
    using std::shared_ptr<Template>::shared_ptr;
    TemplateWith(std::shared_ptr<Template> any) : shared_ptr(std::move(any)) {}

    Template& operator*() const {
        if (!*this) throw Missing(std::string("the template of a ") + part.text + " is missing");
        return *get();
    }
    Template* operator->() const { return &**this; }

    static bool Fits(const Template& any) { return Carries(any, part.text); }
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
