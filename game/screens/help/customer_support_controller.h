#pragma once
#include "game/screens/help/submit_panels.h"

namespace turnsong {

// The hub's page "Help": what the makers know of the player, and the ways to them.
class CustomerSupportController : public Component {
public:
    // set in the scene
    Ref<SubmitEmailUI> submitEmailUI;
    Ref<SubmitFeedbackUI> submitFeedbackUI;
    Ref<Object> facebook, discord, tiktok, youtube; // buttons, seen if there is such a page

    void GetUserInformation(); // once
    void ShowSubmitEmailScreen() { StartRoutine(WaitAndShow(true)); }
    void ShowFeedbackScreen() { StartRoutine(WaitAndShow(false)); }

    void OnClickFacebook();
    void OnClickDiscord();
    void OnClickTiktok();
    void OnClickYoutube();

protected:
    void Start() override;
    void Disable() override;

private:
    Routine WaitAndShow(bool isForEmail);

    std::shared_ptr<GetUserInformationResponse> userInformation; // none: the service didn't tell
    bool isUserInformationReady = false;
    bool isWaiting = false;

    FIELDS(CustomerSupportController, Component, submitEmailUI, submitFeedbackUI, facebook, discord, tiktok, youtube)
    OPERATIONS(ShowSubmitEmailScreen, ShowFeedbackScreen, OnClickFacebook, OnClickDiscord, OnClickTiktok, OnClickYoutube)
};

// The button to the page that tells what becomes of what the makers learn.
class PrivacyPolicyUI : public Component {
public:
    void OnClick();

protected:
    void Start() override;

private:
    FIELDS(PrivacyPolicyUI, Component)
    OPERATIONS(OnClick)
};

}
