#include "game/ads/posters/ad_poster.h"
#include "engine/base/clock.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include <map>

namespace turnsong {

void AdPoster::Begin(bool isTested, Callback<AdEvent> newOnEvent) {
    onEvent = std::move(newOnEvent);
    tester->SetActive(isTested);
    poster->SetActive(false);
    if (!isTested) Open();
}

void AdPoster::Open() {
    tester->SetActive(false);
    poster->SetActive(true);
    onEvent(AdEvent::Opened);
}

void AdPoster::Step() {
    if (!poster->IsActive()) return;
    time += float(The<Clock>().unscaledDelta);
    secondsLeft->text = std::to_string(std::max(int(std::ceil(length - time)), 0));
    progress->fillAmount = std::min(time / length, 1.0f);
    if (time >= length) End({AdEvent::Earned, AdEvent::Closed});
}

void AdPoster::Leave() { End({AdEvent::Closed}); }

void AdPoster::Choose(std::string end) {
    using enum AdEvent;
    static const std::map<std::string, std::vector<AdEvent>> ends = {{"Refused", {Failed}},
                                                                     {"Earned", {Opened, Earned, Closed}},
                                                                     {"Skipped", {Opened, Closed}},
                                                                     {"Failed", {Opened, Failed}},
                                                                     {"NoAnswer", {}}};
    if (end == "Shown") Open();
    else End(ends.at(end));
}

void AdPoster::End(const std::vector<AdEvent>& events) {
    if (IsGone()) return; // two buttons were pressed in one frame
    object->Destroy();
    for (const AdEvent event : events) onEvent(event);
}

REGISTER(AdPoster)

}
