#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// The button with which a row fetches what it shows. The row shows or hides it.
class DownloadButtonUI : public Component {
public:
    Ref<Object> iconLoading; // shown while it is on its way

    FIELDS(DownloadButtonUI, Component, iconLoading)
};

}
