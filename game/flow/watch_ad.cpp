#include "game/flow/watch_ad.h"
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
    AdsManager::ShowRewardedAd(std::move(earned), tell("No ads or network is not available, please try again later"),
                               tell("This ad is skipped"));
}

}
