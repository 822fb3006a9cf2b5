#pragma once
#include "engine/base/signal.h"

namespace turnsong {
using namespace engine;

// Ads at the start of the game and when the player comes back to it. There are none yet.
class AppOpenAdsManager {
public:
    static void AppOpen_LoadAds(Callback<> onLoaded) {}
    static void AppOpen_ShowAdIfAvailable(bool checkAdGap) {}
};

}
