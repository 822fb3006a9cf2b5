#include "game/flow/watch_ad.h"
#include "engine/base/log.h"
#include "game/ads/ads_manager.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

void WatchAdFor(Callback<> earned, Callback<> notEarned) {
    const auto tell = [notEarned](const char* why) {
        return Callback<>(ForEver(), [=] {
            ToastManager::Instance().showToast(Translate(why));
            notEarned();
        });
    };
    const auto tellNone = [tellPlayer = tell("No ads or network is not available, please try again later")] {
        LogInfo("No ads avaiable now"); // keep the spelling: testers search for it
        tellPlayer();
    };
    AdsManager::ShowRewardedAd(std::move(earned), {ForEver(), tellNone}, tell("This ad is skipped"));
}

}
