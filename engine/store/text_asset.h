#pragma once
#include "engine/base/asset.h"

namespace engine {

// The text of a content file, such as a chart, a script or a table.
class TextAsset : public Asset {
public:
    std::string text;

    FIELDS(TextAsset, Asset, text)
};

}
