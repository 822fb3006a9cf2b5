#pragma once
#include "engine/device/ads.h"
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A full-screen ad for something in the game's own world. It closes by itself after some seconds. Players who close it
// earlier get no reward.
class AdPoster : public Component {
public:
    // set in the template
    Ref<Object> poster, tester; // the ad; in debug mode, a panel comes first, where a tester chooses how the ad ends
    Ref<Label> secondsLeft;
    Ref<Image> progress;
    float length = 5; // seconds

    void Begin(bool isTested, Callback<AdEvent> onEvent);
    void Leave();
    void Choose(std::string end); // called by the tester's buttons, with what should happen: "Earned", "Skipped", ...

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
