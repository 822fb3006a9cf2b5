#pragma once
#include <deque>

namespace engine {

// Estimates how much of the sound the speakers have played. They request it in blocks, at moments that the system makes
// irregular; this clock runs smoothly. It corrects errors by running a little faster or slower, and never runs
// backwards.
class OutputClock {
public:
    void Ask(double now, double from, double until); // the speakers request this part of the sound now; in seconds
    double At(double now);                           // seconds of sound that were played; `now` must not decrease
    int Underruns() const { return underruns; }      // how often these speakers ran out of sound
    // Call it for new speakers, so that the silence until their first request doesn't count as an underrun.
    void ChangeOutput();

private:
    void CountUnderruns(double now, double lead);

    struct Asked { // `lead`: start of the requested sound minus the time of the request, in seconds
        double at, lead;
    };
    std::deque<Asked> recent;
    double taken = 0, lastAsked = 0; // the end of the sound that the speakers have, and the time of that request
    double last = 0, told = 0;       // time and result of the last call of At
    bool hasBegun = false;
    int underruns = 0;
    double spanEnd = 0, spanLead = 0, lastSpanLead = 0; // the largest lead of this span of time and of the last one
};

}
