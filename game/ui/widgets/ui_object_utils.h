#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

namespace UiObjectUtils {
// Call this after setting another picture. Adapts the image's height to the picture's proportions, and keeps the width.
void FitHeightToSpriteAspect(Image&);

// Shows a picture, or nothing if it is null. By itself, an Image without a picture is a white square.
void ShowPicture(Image&, std::shared_ptr<Picture>);
}

}
