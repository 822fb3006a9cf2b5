#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A number that counts from one value to another, in equal steps.
class NumberRunning : public Component {
public:
    // set in the template
    Ref<Label> text; // if null, the label of this object
    std::string prefix, suffix;
    bool isDotFormat = false; // "12,345"

    void startRun(double from, double to, float seconds, Callback<> onDone = nullptr);
    void setPrefix(const std::string& shown) { prefix = shown; }
    void setSuffic(const std::string& shown) { suffix = shown; }
    void setText(const std::string& shown); // shows a text instead of a number

protected:
    void Step() override;

private:
    double numFrom = 0, numTo = 0; // the number that is shown now, and the final one
    double step = 0;               // change per frame; a whole number, because fractions would flicker
    bool isRunning = false;
    Callback<> onDone;

    FIELDS(NumberRunning, Component, text, prefix, suffix, isDotFormat)
    OPERATIONS(setPrefix, setSuffic, setText)
};

}
