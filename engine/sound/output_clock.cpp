#include "engine/sound/output_clock.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

constexpr double MEMORY = 0.07;        // seconds for which a request is remembered
constexpr double LATEST = 0.004;       // seconds; if a request is later, the speakers probably ran out of sound
constexpr double SPAN = 0.25;          // seconds; in any span of this length, some requests are in time
constexpr double SETTLING = 0.012;     // seconds until an error has shrunk to about a third
constexpr double MAX_CORRECTION = 0.8; // as a share of the time that passes

// Requests can be delayed, but never come early. So the recent request with the largest lead, which was delayed least,
// shows the true position.
void OutputClock::Ask(double now, double from, double until) {
    taken = until;
    const bool isMoreAtOnce = now - std::exchange(lastAsked, now) < (until - from) / 4;
    if (isMoreAtOnce && !recent.empty()) return;
    const double lead = from - now;
    CountUnderruns(now, lead);
    if (!recent.empty() && lead < recent.front().lead - LATEST) recent.clear();
    std::erase_if(recent, [&](const Asked& asked) { return asked.at < now - MEMORY || asked.lead <= lead; });
    recent.push_back({now, lead}); // smaller leads were just removed, so the largest is always at the front
}

// After a single delayed request, the next ones are in time again. But after the speakers have run out of sound, all
// requests are later than before.
void OutputClock::CountUnderruns(double now, double lead) {
    if (now < spanEnd) {
        spanLead = std::max(spanLead, lead);
        return;
    }
    if (spanLead < lastSpanLead - LATEST) ++underruns;
    lastSpanLead = spanEnd > 0 ? spanLead : lead;
    spanLead = lead;
    spanEnd = now + SPAN;
}

void OutputClock::ChangeOutput() {
    underruns = 0;
    spanEnd = spanLead = lastSpanLead = 0;
}

double OutputClock::At(double now) {
    if (recent.empty()) return told;
    const double truth = std::min(now + recent.front().lead, taken + LATEST);
    const double passed = now - last;
    if (hasBegun) {
        const double error = truth - (told + passed);
        const double correction = error * (1 - std::exp(-passed / SETTLING));
        told += passed + std::clamp(correction, -MAX_CORRECTION * passed, MAX_CORRECTION * passed);
    } else told = truth;
    hasBegun = true;
    last = now;
    return told;
}

}
