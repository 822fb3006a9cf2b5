#pragma once
#include "engine/scene/object.h"

namespace engine {
class Picture;
class Sprite;
class Image;
}

namespace turnsong {
using namespace engine;

using Pictures = std::vector<std::shared_ptr<Picture>>;

struct ImageAnimateData {
    std::string name;
    Pictures spriteList;

    FIELDS(ImageAnimateData, NoBase, name, spriteList)
};

// Shows pictures in turn on its object's sprite or image.
class ImageAnimate : public Component {
public:
    // set in the template
    Pictures spriteList;
    std::vector<ImageAnimateData> dataList; // further lists of pictures, by name
    float timeChange = 0;                   // seconds per picture; 0 stays on the first one
    bool isLoop = true;
    bool autoPlay = true;

    void Play(); // plays `spriteList` from its first picture
    // Plays the list with this name or, if there is none, `spriteList`. Returns whether there is one.
    bool Play(const std::string& name);
    void Stop(); // shows the last picture
    void UpdateSprite(int index);
    void UpdateSpriteList(const Pictures&); // replaces `spriteList`, and plays it

protected:
    void Wake() override;
    void Start() override;
    void Step() override;

private:
    void Begin(const Pictures&);

    Ref<Image> targetImage;
    Ref<Sprite> targetRenderer;
    Pictures frames;
    float elapsed = 0;
    int frameCounter = 0;
    bool isPlaying = false;

    FIELDS(ImageAnimate, Component, spriteList, dataList, timeChange, isLoop, autoPlay)
};

}
