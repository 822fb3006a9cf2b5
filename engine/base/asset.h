#pragma once
#include "engine/base/record.h"

namespace engine {

// Data that is read from a file and shared by everything that refers to it, such as a song list, a reward or a filter.
// Copies of a component share its assets. A file can choose any derived type.
class Asset : public Thing {
public:
    std::string name;

    FIELDS(Asset, NoBase, name)
};

}
