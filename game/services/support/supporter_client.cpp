#include "game/services/support/supporter_client.h"
#include "game/services/cloud/application_client.h"
#include "game/services/cloud/cloud_service.h"

namespace turnsong {

SERVICE_CLIENT(ISupporterClient, SupporterClient)

template<class T> Routine SupporterClient::Post(const char* path, const T& request) {
    const CloudService service = CloudService::Find("supporter");
    return httpClient->Post(service.address + path, request, service.Headers());
}

void SupporterClient::SendFeedback(const SendFeedbackRequest& request, Callback<const SendFeedbackResponse&> onSuccess,
                                   Callback<> onFailed) {
    SendRequest(Post("/feedback", request), std::move(onSuccess), std::move(onFailed));
}
void SupporterClient::FollowUs(const FollowUsRequest& request, Callback<const FollowUsResponse&> onSuccess,
                               Callback<> onFailed) {
    SendRequest(Post("/follow-us", request), std::move(onSuccess), std::move(onFailed));
}
void SupporterClient::Subscribe(Callback<const GeneralResponse&> onSuccess, Callback<> onFailed) {
    SendRequest(Post("/subscribe", SubscribeRequest()), std::move(onSuccess), std::move(onFailed));
}
void SupporterClient::Unsubscribe(Callback<const GeneralResponse&> onSuccess, Callback<> onFailed) {
    SendRequest(Post("/unsubscribe", UnsubscribeRequest()), std::move(onSuccess), std::move(onFailed));
}

void SupporterClient::GetUserInformation(Callback<const GetUserInformationResponse&> onSuccess, Callback<> onFailed) {
    const CloudService service = CloudService::Find("supporter");
    const HttpPairs queries = GetUserInformationRequest().GetQueries();
    SendRequest(httpClient->Get(service.address + "/user-information", service.Headers(), queries),
                std::move(onSuccess), std::move(onFailed));
}

}
