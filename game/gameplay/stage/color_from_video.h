#pragma once
#include "engine/video/video.h"

namespace turnsong {
using namespace engine;

// Gives a sprite the average colours of a video, from a list of colours and their times. The last colour stays. If the
// list is empty, debug mode records one while the video plays, and logs it in the format of the stage's file.
class ColorFromVideo : public Component {
public:
    // set in the template
    Ref<VideoPlayer> videoPlayer;
    Ref<Sprite> rend; // shows the video during a recording
    Ref<Sprite> targetSpriteRenderer;
    std::vector<Color> Colors;
    std::vector<double> ColorTimes; // seconds of the video
    int deltaColorChange = 5;       // of 255; a colour is recorded if red, green or blue has changed by more than this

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
