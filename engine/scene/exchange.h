#pragma once
#include "engine/scene/component.h"

namespace engine {

// Replaces a component by one of a derived class, copies its fields, and redirects all links to it. Only possible
// before Wake was called. Files that use a template can do this with a key that names both classes:
//
//     {"name": "lamp", "template": "templates/lamp", "DuelLamp instead of FlickeringLamp": {"rival": "/other lamp"}}
Component& Exchange(Component& old, const Type& derived);

}
