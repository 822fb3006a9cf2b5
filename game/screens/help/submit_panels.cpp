#include "game/screens/help/submit_panels.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "game/core/text_utils.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

static ISupporterClient& Client() { return ApplicationClient::Get<ISupporterClient>(); }
static void Tell(const std::string& english) { ToastManager::Instance().showToast(Translate(english)); }

static bool HasValidEmail(const TextField& field) {
    const bool isValid = TextUtils::IsValidEmail(field.text);
    if (!isValid) Tell("Please submit your correct email!");
    return isValid;
}

// ---- news

void SubmitEmailUI::Show(std::shared_ptr<GetUserInformationResponse> known) {
    userInformation = std::move(known);
    if (unsubscribe) unsubscribe->SetActive(userInformation && userInformation->subscribed);
    Open();
    if (userInformation && !userInformation->email.empty()) emailInput->Set(userInformation->email);
}

void SubmitEmailUI::OnSubmitEmail() {
    if (IsWaiting() || !HasValidEmail(*emailInput)) return;
    if (userInformation && userInformation->email == emailInput->text) return Tell("Your email is already submitted");
    Wait(true);
    FollowUsRequest request;
    request.email = emailInput->text;
    const auto take = [this, email = request.email](const FollowUsResponse& response) {
        if (response.success && userInformation) *userInformation = {email, response.subscribed};
        End(response.success ? "Success!" : "Submit failed, please try again!", response.success);
    };
    Client().FollowUs(request, {this, take}, {this, [this] { End("Submit failed, please try again!", false); }});
}

void SubmitEmailUI::OnUnsubscribe() {
    if (IsWaiting()) return;
    Wait(true);
    const auto take = [this](const GeneralResponse& response) {
        if (response.success) {
            *userInformation = {};
            emailInput->Set("");
        }
        End(response.success ? "Success!" : "Submit failed, please try again!", response.success);
    };
    Client().Unsubscribe({this, take}, {this, [this] { End("Submit failed, please try again!", false); }});
}

void SubmitEmailUI::End(const char* told, bool isDone) {
    Wait(false);
    Tell(told);
    if (isDone) Hide();
}

// ---- feedback

constexpr const char* NOT_SENT = "Submit feedback failed, please try again!";

void SubmitFeedbackUI::Enable() {
    feedbackType->options.clear();
    for (const char* kind : {"Others", "Bug", "NewFeature"})
        feedbackType->options.push_back({Translate(kind), nullptr});
    feedbackType->Show();
}

void SubmitFeedbackUI::Show(std::shared_ptr<GetUserInformationResponse> known) {
    Open();
    if (known && !known->email.empty()) emailInput->Set(known->email);
}

void SubmitFeedbackUI::OnPasteButtonClicked() { feedbackInput->Write(The<Device>().ClipboardText()); }

void SubmitFeedbackUI::OnSubmitFeedback() {
    if (IsWaiting() || !HasValidEmail(*emailInput)) return;
    if (feedbackInput->Text().empty()) return Tell("Please input your feedback!");
    Wait(true);
    SendFeedbackRequest request;
    request.feedback.type = feedbackType->value;
    request.feedback.content = feedbackInput->Text();
    request.feedback.email = emailInput->text;
    const auto take = [this](const SendFeedbackResponse& response) {
        const std::string refusal = response.message.empty() ? NOT_SENT : response.message;
        End(response.success ? "Success!" : refusal, response.success);
    };
    Client().SendFeedback(request, {this, take}, {this, [this] { End(NOT_SENT, false); }});
}

void SubmitFeedbackUI::End(const std::string& told, bool isDone) {
    Wait(false);
    Tell(told);
    if (isDone) Hide();
}

REGISTER(SubmitEmailUI)
REGISTER(SubmitFeedbackUI)

}
