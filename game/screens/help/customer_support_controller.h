#pragma once
#include "game/screens/help/submit_panels.h"

namespace turnsong {

// The hub's page "Help", with the ways to reach the developers. Loads what the support service knows about the player.
class CustomerSupportController : public Component {
public:
    // set in the template
    Ref<SubmitEmailUI> submitEmailUI;
    Ref<SubmitFeedbackUI> submitFeedbackUI;
    Ref<Object> facebook, discord, tiktok, youtube; // buttons, shown if their URL is set; optional

    void GetUserInformation(); // does nothing if an earlier request has succeeded or failed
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

    std::shared_ptr<GetUserInformationResponse> userInformation; // null if the service didn't respond
    bool isUserInformationReady = false;
    bool isWaiting = false;

    FIELDS(CustomerSupportController, Component, submitEmailUI, submitFeedbackUI, facebook, discord, tiktok, youtube)
    OPERATIONS(GetUserInformation, ShowSubmitEmailScreen, ShowFeedbackScreen, OnClickFacebook, OnClickDiscord,
               OnClickTiktok, OnClickYoutube)
};

// The button that opens the privacy policy.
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
