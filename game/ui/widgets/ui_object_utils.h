#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

namespace UiObjectUtils {
// After an image was given another picture: keeps its width and takes the height that suits the picture.
void FitHeightToSpriteAspect(Image&);

// None: nothing is seen, where an image by itself would be a white square.
void ShowPicture(Image&, std::shared_ptr<Picture>);
}

}
