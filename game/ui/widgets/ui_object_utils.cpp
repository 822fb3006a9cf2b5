#include "game/ui/widgets/ui_object_utils.h"
#include "engine/draw/picture.h"

namespace turnsong {

void UiObjectUtils::FitHeightToSpriteAspect(Image& image) {
    if (!image.picture || image.picture->size.x <= 0) return;
    Vec2& size = image.object->Need<RectArea>().sizeDelta;
    size.y = size.x * image.picture->size.y / image.picture->size.x;
}

void UiObjectUtils::ShowPicture(Image& image, std::shared_ptr<Picture> picture) {
    image.isVisible = picture != nullptr;
    image.picture = std::move(picture);
}

}
