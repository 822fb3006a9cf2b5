#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Counts whole seconds down in real time, even while the game is paused or slowed down. Starts by itself if `time` is
// set in the template.
class TimeCountDown : public Component {
public:
    // set in the template
    Ref<Label> text;               // if null, the label of this object
    std::string prefixTxt, endTxt; // English texts before and after the number
    bool isTimeFormat = false;     // "1m 30sec" instead of "90"
    float time = 0;                // seconds left
    float updateInterval = 1;      // seconds between two updates

    // Calls `onFinish` at the end, always with true, and `onTick` with each new number of seconds.
    void StartRun(int seconds, Callback<bool> onFinish, Callback<int> onTick);
    void Stop();
    int GetTime() const { return int(time); }
    void setText(const std::string& shown);
    void setUpdateTextFlag(bool isUpdated) { updateTextFlag = isUpdated; } // if false, counts without showing the time

protected:
    void Start() override;
    void Step() override;

private:
    int WholeSecond() const { return int(std::ceil(time)); }
    void RefreshText();

    std::string translatedPrefix, translatedEnd;
    bool isRunning = false, updateTextFlag = false;
    int lastWholeSecond = 0;
    double lastUpdateTime = 0; // in seconds of real time
    Callback<bool> onFinish;
    Callback<int> onTick;

    FIELDS(TimeCountDown, Component, text, prefixTxt, endTxt, isTimeFormat, time, updateInterval)
};

}
