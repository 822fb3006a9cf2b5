#pragma once
#include "engine/ui/long_text_field.h"
#include "game/screens/help/request_panel.h"
#include "game/services/support/supporter_client.h"

namespace turnsong {

// Lets the player sign an email address up for news, or unsubscribe.
class SubmitEmailUI : public RequestPanel {
public:
    // set in the template
    Ref<TextField> emailInput;
    Ref<Object> unsubscribe; // shown to players who get news; optional

    void Show(std::shared_ptr<GetUserInformationResponse>); // null if nothing is known about the player
    void OnSubmitEmail();
    void OnUnsubscribe();

private:
    void End(const char* told, bool isDone);

    std::shared_ptr<GetUserInformationResponse> userInformation;

    FIELDS(SubmitEmailUI, RequestPanel, emailInput, unsubscribe)
    OPERATIONS(OnSubmitEmail, OnUnsubscribe)
};

// Sends a message to the developers.
class SubmitFeedbackUI : public RequestPanel {
public:
    // set in the template
    Ref<TextField> emailInput;
    Ref<LongTextField> feedbackInput;
    Ref<Dropdown> feedbackType;

    void Show(std::shared_ptr<GetUserInformationResponse>);
    void OnPasteButtonClicked();
    void OnSubmitFeedback();

protected:
    void Enable() override;

private:
    void End(const std::string& told, bool isDone);

    FIELDS(SubmitFeedbackUI, RequestPanel, emailInput, feedbackInput, feedbackType)
    OPERATIONS(OnPasteButtonClicked, OnSubmitFeedback)
};

}
