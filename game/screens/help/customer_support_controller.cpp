#include "game/screens/help/customer_support_controller.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/loading/alpha_loading.h"

namespace turnsong {

constexpr float FADE_TIME = 0.5f; // seconds

void CustomerSupportController::Start() {
    GetUserInformation();
    const auto show = [](const Ref<Object>& button, const std::string& url) {
        if (button) button->SetActive(!url.empty());
    };
    show(facebook, GameConfig::FACEBOOK_URL);
    show(discord, GameConfig::DISCORD_URL);
    show(tiktok, GameConfig::TIKTOK_URL);
    show(youtube, GameConfig::YOUTUBE_URL);
}

void CustomerSupportController::GetUserInformation() {
    if (isUserInformationReady) return;
    const auto keep = [this](const GetUserInformationResponse& response) {
        userInformation = std::make_shared<GetUserInformationResponse>(response);
        isUserInformationReady = true;
    };
    ApplicationClient::Get<ISupporterClient>().GetUserInformation({this, keep},
                                                                  {this, [this] { isUserInformationReady = true; }});
}

Routine CustomerSupportController::WaitAndShow(bool isForEmail) {
    if (std::exchange(isWaiting, true)) co_return;
    AlphaLoading::StartLoading(FADE_TIME);
    co_yield Until{[this] { return isUserInformationReady; }};
    AlphaLoading::EndLoading(FADE_TIME);
    isWaiting = false;
    if (isForEmail) submitEmailUI->Show(userInformation);
    else submitFeedbackUI->Show(userInformation);
}

// The loading overlay isn't part of the page, and would stay.
void CustomerSupportController::Disable() {
    if (std::exchange(isWaiting, false)) AlphaLoading::EndLoading(FADE_TIME);
}

void CustomerSupportController::OnClickFacebook() { The<Device>().OpenLink(GameConfig::FACEBOOK_URL); }
void CustomerSupportController::OnClickDiscord() { The<Device>().OpenLink(GameConfig::DISCORD_URL); }
void CustomerSupportController::OnClickTiktok() { The<Device>().OpenLink(GameConfig::TIKTOK_URL); }
void CustomerSupportController::OnClickYoutube() { The<Device>().OpenLink(GameConfig::YOUTUBE_URL); }

void PrivacyPolicyUI::Start() { object->SetActive(!GameConfig::PRIVACY_POLICY_URL.empty()); }
void PrivacyPolicyUI::OnClick() {
    The<Device>().OpenLink(Format(GameConfig::PRIVACY_POLICY_URL, Language::CurrentCode()));
}

REGISTER(CustomerSupportController)
REGISTER(PrivacyPolicyUI)

}
