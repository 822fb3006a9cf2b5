#pragma once
#include "engine/base/record.h"

namespace engine {

// Data that a file holds and many share: a song list, a reward, a filter. Shared by identity, never copied with
// the components that name it, and of any derived type that the file tells.
class Asset : public Thing {
public:
    std::string name;

    FIELDS(Asset, NoBase, name)
};

}
