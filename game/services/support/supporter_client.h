#pragma once
#include "game/services/cloud/service_client.h"
#include "game/services/support/support_records.h"

namespace turnsong {

// Sends feedback to the developers, and manages news by email. Each call ends in one of its two callbacks. A refusal by
// the service counts as a response: it calls onSuccess, with `success` false.
class ISupporterClient {
public:
    virtual ~ISupporterClient() = default;

    virtual void SendFeedback(const SendFeedbackRequest&, Callback<const SendFeedbackResponse&> onSuccess,
                              Callback<> onFailed) = 0;
    virtual void FollowUs(const FollowUsRequest&, Callback<const FollowUsResponse&> onSuccess, Callback<> onFailed) = 0;
    // Subscribe and Unsubscribe switch news by email on and off, for the email address that the service already knows.
    virtual void Subscribe(Callback<const GeneralResponse&> onSuccess, Callback<> onFailed) = 0;
    virtual void Unsubscribe(Callback<const GeneralResponse&> onSuccess, Callback<> onFailed) = 0;
    virtual void GetUserInformation(Callback<const GetUserInformationResponse&> onSuccess, Callback<> onFailed) = 0;
};

class SupporterClient : public ServiceClient, public ISupporterClient {
public:
    using ServiceClient::ServiceClient;

    void SendFeedback(const SendFeedbackRequest&, Callback<const SendFeedbackResponse&>, Callback<>) override;
    void FollowUs(const FollowUsRequest&, Callback<const FollowUsResponse&>, Callback<>) override;
    void Subscribe(Callback<const GeneralResponse&>, Callback<>) override;
    void Unsubscribe(Callback<const GeneralResponse&>, Callback<>) override;
    void GetUserInformation(Callback<const GetUserInformationResponse&>, Callback<>) override;

private:
    template<class T> Routine Post(const char* path, const T& request);
};

}
