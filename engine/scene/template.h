#pragma once
#include "engine/base/asset.h"
#include "engine/scene/object.h"
#include <algorithm>

namespace engine {

// An object tree that is read from a file: a button, a note, a whole stage. Only clones of it become part of a
// game, so hooks of its own components are never called.
class Template : public Asset {
public:
    std::unique_ptr<Object> object;

    FIELDS(Template, Asset)
};

// The name of a component type, as a template argument of TemplateWith.
template<std::size_t size> struct PartName {
    constexpr PartName(const char (&from)[size]) { std::ranges::copy(from, text); }
    char text[size];
};

// True if the template's top object has this component; logs an error if not.
bool HasComponent(const Template&, std::string_view part);

// A pointer to a template that must have a certain component. If a file names a template without it, that is logged,
// and the pointer stays null. Like a Ref it throws if it is used while null, so that only the current hook ends, and
// not the game.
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

    static bool Fits(const Template& any) { return HasComponent(any, part.text); }
};

// Reads a tree of objects from JSON. Keys that begin with a capital are components. An object with the key "template"
// begins as a clone of that template, and only lists what differs: fields of its components, and changes to children,
// which it finds by name.
//
//     {"name": "lamp", "position": [0, 1.5],
//      "Sprite": {"picture": "art/lamp"},
//      "FlickeringLamp": {"light": "glow", "onEnd": [{"target": ".", "operation": "Flicker", "argument": 3}]},
//      "children": [{"name": "glow", "template": "templates/glow", "Sprite": {"color": "#ffee88"}}]}
//
// A link is a path below its own object, "." for the object itself, "/a/b" from the top of the file, or else a name
// that occurs only once in the file. Errors are logged with file and position, and the faulty part is left out. Throws
// if the text isn't JSON, or if the tree is too large, nested too deep or contains itself.
std::unique_ptr<Object> ReadObject(std::string_view json, const std::string& path);

// Clones a template from the resources. Throws if there is none.
Object* Instantiate(const std::string& path, Object* parent);

}
