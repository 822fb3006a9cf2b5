#pragma once
#include "engine/base/asset.h"

namespace engine {

// A text that ships with the game: a chart, a script, a table.
class TextAsset : public Asset {
public:
    std::string text;

    FIELDS(TextAsset, Asset, text)
};

}
