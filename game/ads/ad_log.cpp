#include "game/ads/ad_log.h"
#include "game/core/debug_log.h"

namespace turnsong {
using namespace engine;

// Indexed by AdKind
constexpr struct {
    const char *loaded, *notLoaded, *opened, *closed, *failed, *none;
} LINES[] = {
    {"Banner ad loaded", "Banner ad failed to load", "Banner ad shown", "Banner ad closed", "Banner ad failed to show",
     "No banner available"},
    {"Interstitial ad loaded", "Interstitial ad failed to load", "Interstitial ad shown", "Interstitial ad closed",
     "Fail to show Interstitial ads", "No Interstitial available"},
    {"Rewarded ad loaded.", "Rewarded ad failed to load.", "Rewarded ad shown", "Done reward video. Try load again",
     "Fail to show reward video. Try load again", "No RewardedVideo available"},
    {"Rewarded interstitial ad loaded", "Rewarded interstitial ad failed to load",
     "Rewarded interstitial ad has presented.", "Rewarded interstitial ad has dismissed presentation.",
     "Rewarded interstitial ad has failed to present.", "No reward full video available"},
    {"Load app open ad", "Failed to load the ad.", "Displayed app open ad", "Closed app open ad",
     "Failed to present the ad", ""},
};

void AdLog::TellLoaded(AdKind kind, bool isLoaded) {
    const auto& lines = LINES[int(kind)];
    DebugLog::Log("{}", isLoaded ? lines.loaded : lines.notLoaded);
}

void AdLog::TellNone(AdKind kind) { DebugLog::Log("{}", LINES[int(kind)].none); }

void AdLog::Tell(AdKind kind, AdEvent event) {
    const auto& lines = LINES[int(kind)];
    if (event == AdEvent::Opened) DebugLog::Log("{}", lines.opened);
    if (event == AdEvent::Closed) DebugLog::Log("{}", lines.closed);
    if (event == AdEvent::Failed) DebugLog::Log("{}", lines.failed);
}

}
