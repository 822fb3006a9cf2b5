#include "game/ads/ad_screen.h"
#include "game/ads/ad_log.h"
#include "game/ui/loading/alpha_loading.h"

namespace turnsong {

constexpr double longestWait = 10; // seconds; an ad that hasn't opened by then counts as failed
constexpr double lateReward = 0.5; // seconds for which a reward may still arrive after its ad has closed
constexpr float fadeTime = 0.5f;   // seconds for the cover behind the ad to fade in, or out

void AdScreen::Show(AdKind newKind, std::function<void(AdEnd)> then) {
    kind = newKind;
    onEnd = std::move(then);
    isOpen = isEarned = isClosed = false;
    since = The<Clock>().Real();
    gamePause.emplace();
    AlphaLoading::StartLoading(fadeTime);
    The<AdProvider>().Show(kind, {&owner, [this, show = ++shows](AdEvent event) {
                                      // Ignores late events of earlier ads.
                                      if (show == shows && onEnd) HandleEvent(event);
                                  }});
}

void AdScreen::HandleEvent(AdEvent event) {
    AdLog::Tell(kind, event);
    if (event == AdEvent::Opened) isOpen = true;
    if (event == AdEvent::Earned) isEarned = true;
    if (event == AdEvent::Closed) {
        isClosed = true;
        since = The<Clock>().Real();
    }
    const bool mayBeEarned = kind == AdKind::Rewarded || kind == AdKind::RewardedInterstitial;
    if (event == AdEvent::Failed) End(isEarned ? AdEnd::Earned : AdEnd::Failed);
    else if (isClosed && isEarned) End(AdEnd::Earned);
    else if (isClosed && !mayBeEarned) End(AdEnd::Left);
}

void AdScreen::Step() {
    if (IsFree()) return;
    const double waited = The<Clock>().Real() - since;
    if (isClosed && waited >= lateReward) return End(AdEnd::Left);
    if (isOpen || isClosed || waited < longestWait) return;
    The<AdProvider>().Hide(kind);
    End(AdEnd::Failed);
}

void AdScreen::End(AdEnd end) {
    gamePause.reset();
    AlphaLoading::EndLoading(fadeTime);
    std::exchange(onEnd, nullptr)(end); // the callback may show the next ad
}

void AdScreen::OnResume() const {
    if (gamePause) gamePause->MuteSound();
}

}
