#pragma once
#include "engine/device/ads.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// An ad from the game's own world. It goes by itself after some seconds; whoever leaves earlier earns nothing.
class AdPoster : public Component {
public:
    // set in the template
    Ref<Object> poster, tester; // one of them is shown first
    Ref<Label> secondsLeft;
    Ref<Image> progress;
    float length = 5; // seconds

    void Begin(bool isTested, Callback<AdEvent> onEvent);
    void Leave();
    void Choose(std::string end); // what a tester wants to happen

protected:
    void Step() override;

private:
    void Open();
    void End(const std::vector<AdEvent>&);

    Callback<AdEvent> onEvent;
    float time = 0;

    FIELDS(AdPoster, Component, poster, tester, secondsLeft, progress, length)
    OPERATIONS(Leave, Choose)
};

}
