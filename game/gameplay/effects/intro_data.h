#pragma once
#include "engine/base/ease.h"
#include "engine/scene/object.h"

namespace engine {
class Sound;
}

namespace turnsong {
using namespace engine;

// A countdown: three, two, one, go. Of the four steps the first has only a sound.
class IntroData : public Component {
public:
    // set in the template
    Ref<Object> readySprite, setSprite, goSprite; // each with a sprite or an image
    std::shared_ptr<Sound> intro3Clip, intro2Clip, intro1Clip, introGoClip;
    Ease fade = Ease::OutQuad; // how each picture fades out during its step

    Routine Begin(float stepTime); // the object is deactivated at the end
    void Preview();                // plays it with steps of half a second; the last picture stays

private:
    Routine Steps(float stepTime, bool isLastFading);
    void Show(const Ref<Object>& picture);

    FIELDS(IntroData, Component, readySprite, setSprite, goSprite, intro3Clip, intro2Clip, intro1Clip, introGoClip, fade)
    OPERATIONS(Preview)
};

}
