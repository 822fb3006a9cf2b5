#include "game/ui/flow/watch_ad.h"
#include "game/ads/ads_manager.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

static Callback<> Tell(const char* textId, const char* english) {
    return {nullptr, [=] {
                ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText(textId, english));
            }};
}

void WatchAdFor(Callback<> earned) {
    AdsManager::ShowRewardedAd(std::move(earned),
                               Tell("text_3001", "No ads or network is not available, please try again later"),
                               Tell("text_3002", "This ad is skipped"));
}

}
