#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// A download button. The class that uses or extends it shows and hides it.
class DownloadButtonUI : public Component {
public:
    Ref<Object> iconLoading;

    FIELDS(DownloadButtonUI, Component, iconLoading)
};

}
