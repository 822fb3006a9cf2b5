#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// The download button in a row of a list. The row shows and hides it.
class DownloadButtonUI : public Component {
public:
    Ref<Object> iconLoading; // shown during the download

    FIELDS(DownloadButtonUI, Component, iconLoading)
};

}
