#include "game/ads/ad_consent.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/stored.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

enum : int { NOT_ASKED, GIVEN, REFUSED };
static constexpr Stored<int> AdConsent{"ad_consent", NOT_ASKED, Saving::AtOnce};

static CommonPopup::Answer AnswerWith(const char* label, int consent) {
    return {Translate(label), {ForEver(), [consent] {
                                   AdConsent.Set(consent);
                                   CommonPopup::ins->Hide();
                               }}};
}

Routine AskForAdConsent() {
    if (GameConfig::IS_GDPR_ENABLE <= 0 || AdConsent() != NOT_ASKED || !CommonPopup::ins) co_return;
    std::vector answers{AnswerWith("Yes", GIVEN), AnswerWith("No", REFUSED)};
    if (const std::string& policy = GameConfig::PRIVACY_POLICY_URL; !policy.empty())
        answers.push_back({Translate("Privacy"), {ForEver(), [address = Format(policy, Language::CurrentCode())] {
                                                      The<Device>().OpenLink(address);
                                                  }}});
    CommonPopup::ins->Show("", Translate("May ads be chosen by what you like? You can play either way."),
                           std::move(answers), false);
    co_yield Until{[] { return !CommonPopup::ins->container->IsActive(); }};
}

}
