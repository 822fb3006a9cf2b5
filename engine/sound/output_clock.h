#pragma once
#include <deque>

namespace engine {

// How far the speakers are in what they were given. They ask for sound in blocks, at moments that the system disturbs;
// this clock runs evenly through them. It is corrected by running a little faster or slower, and never runs back.
class OutputClock {
public:
    void Ask(double now, double from, double until); // seconds: the output takes this part of the sound now
    double At(double now);                           // seconds of sound; `now` never runs back
    int Stops() const { return stops; }              // how often this output had nothing left
    void ChangeOutput();                             // the silence before another one asks is no stop

private:
    void CountStops(double now, double lead);

    struct Asked {
        double at, lead;
    };
    std::deque<Asked> recent;
    double taken = 0, lastAsked = 0; // the end of what the output has, and when it fetched that
    double last = 0, told = 0;
    bool hasBegun = false;
    int stops = 0;
    double spanEnd = 0, spanLead = 0, lastSpanLead = 0; // the largest lead of this span of time and of the last one
};

}
