#pragma once
#include "engine/scene/component.h"

namespace engine {

// Puts a component of a derived class in the place of one that never woke, with its fields. Links to it lead there.
// A file that places a template says so with the class and what it stands for:
//
//     {"name": "lamp", "template": "templates/lamp", "DuelLamp instead of FlickeringLamp": {"rival": "/other lamp"}}
Component& Exchange(Component& old, const Type& derived);

}
