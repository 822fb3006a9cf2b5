#pragma once
#include "engine/ui/long_text_field.h"
#include "game/screens/help/asking_panel.h"
#include "game/services/support/supporter_client.h"

namespace turnsong {

// Takes an address for news, and ends them.
class SubmitEmailUI : public AskingPanel {
public:
    // set in the scene
    Ref<TextField> emailInput;
    Ref<Object> unsubscribe; // seen by those who get news

    void Show(std::shared_ptr<GetUserInformationResponse>); // none: nothing is known of the player
    void OnSubmitEmail();
    void OnUnsubscribe();

private:
    void End(const char* told, bool isDone);

    std::shared_ptr<GetUserInformationResponse> userInformation;

    FIELDS(SubmitEmailUI, AskingPanel, emailInput, unsubscribe)
    OPERATIONS(OnSubmitEmail, OnUnsubscribe)
};

// Takes a message to the makers.
class SubmitFeedbackUI : public AskingPanel {
public:
    // set in the scene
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

    FIELDS(SubmitFeedbackUI, AskingPanel, emailInput, feedbackInput, feedbackType)
    OPERATIONS(OnPasteButtonClicked, OnSubmitFeedback)
};

}
