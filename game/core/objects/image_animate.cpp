#include "game/core/objects/image_animate.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "engine/ui/controls.h"

namespace turnsong {

void ImageAnimate::Wake() {
    targetImage = object->Get<Image>();
    targetRenderer = object->Get<Sprite>();
}

void ImageAnimate::Start() {
    if (!isPlaying) frames = spriteList; // otherwise Play was called before Start, and has set them
    if (autoPlay) Play();
}

void ImageAnimate::Step() {
    const int count = int(frames.size());
    if (!isPlaying || count == 0 || timeChange <= 0) return;
    elapsed += float(object->game->clock.delta);
    if (elapsed <= timeChange) return;
    elapsed -= timeChange;
    UpdateSprite(frameCounter++);
    if (frameCounter >= count && !isLoop) isPlaying = false;
}

void ImageAnimate::Begin(const Pictures& pictures) {
    if (&pictures != &frames) frames = pictures;
    elapsed = 0;
    frameCounter = 0;
    isPlaying = true;
    UpdateSprite(0);
}

void ImageAnimate::Play() { Begin(spriteList); }

bool ImageAnimate::Play(const std::string& name) {
    const auto named = std::ranges::find(dataList, name, &ImageAnimateData::name);
    const bool isFound = named != dataList.end();
    Begin(isFound ? named->spriteList : spriteList);
    return isFound;
}

void ImageAnimate::Stop() {
    isPlaying = false;
    frameCounter = int(frames.size()) - 1;
    UpdateSprite(frameCounter);
}

void ImageAnimate::UpdateSprite(int index) {
    if (frames.empty() || index < 0) return;
    const auto& picture = frames[index % frames.size()];
    if (targetImage) targetImage->picture = picture;
    if (targetRenderer) targetRenderer->picture = picture;
}

void ImageAnimate::UpdateSpriteList(const Pictures& pictures) {
    spriteList = pictures;
    Play();
}

REGISTER(ImageAnimateData)
REGISTER(ImageAnimate)

}
