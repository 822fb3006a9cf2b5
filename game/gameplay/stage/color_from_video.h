#pragma once
#include "engine/video/video.h"

namespace turnsong {
using namespace engine;

// Gives a sprite the colours of a film, from a track of colours and their times; the last one stays. In debug mode one
// without a track records it while the film runs, and writes it to the log as the stage's file wants it.
class ColorFromVideo : public Component {
public:
    // set in the scene
    Ref<VideoPlayer> videoPlayer;
    Ref<Sprite> rend; // shows the film while it is recorded
    Ref<Sprite> targetSpriteRenderer;
    std::vector<Color> Colors;
    std::vector<double> ColorTimes; // seconds of the film
    int deltaColorChange = 5;       // least change of red, green or blue that is recorded, of 255

    static Color ComputeAverageColor(const Image32&);

protected:
    void Start() override;

private:
    Routine RecordColors();
    Routine PlayColors();
    void OnFrameReady(const Image32& frame, double time);
    void Show(Color);

    Color lastColor{0, 0, 0, 0};

    FIELDS(ColorFromVideo, Component, videoPlayer, rend, targetSpriteRenderer, Colors, ColorTimes, deltaColorChange)
};

}
