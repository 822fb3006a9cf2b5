#pragma once
#include "game/services/cloud/extended_request.h"
#include "game/services/cloud/http_client.h"

// Requests and responses of the support service, through which players reach the developers.
namespace turnsong {

enum class FeedbackType { Others, Bug, NewFeature };
NAMED_VALUES(FeedbackType, Others, Bug, NewFeature)

struct Feedback {
    std::string userId;
    int type = 0; // a FeedbackType
    std::string gamePackageId, email, content;

    Feedback(); // fills in the ids of this device and this game

    FIELDS(Feedback, NoBase, userId, type, gamePackageId, email, content)
};
struct SendFeedbackRequest {
    Feedback feedback;

    FIELDS(SendFeedbackRequest, NoBase, feedback)
};
struct SendFeedbackResponse : GeneralResponse {
    std::string id;
    std::string message; // why the service refused the feedback, in English

    FIELDS(SendFeedbackResponse, GeneralResponse, id, message)
};

// Signs an email address up for news about the game.
struct FollowUsRequest : ExtendedRequest {
    std::string email;

    FIELDS(FollowUsRequest, ExtendedRequest, email)
};
struct FollowUsResponse : GeneralResponse {
    bool subscribed = false;

    FIELDS(FollowUsResponse, GeneralResponse, subscribed)
};

struct SubscribeRequest : ExtendedRequest {
    FIELDS(SubscribeRequest, ExtendedRequest)
};
struct UnsubscribeRequest : ExtendedRequest {
    FIELDS(UnsubscribeRequest, ExtendedRequest)
};

struct GetUserInformationRequest : ExtendedRequest {
    HttpPairs GetQueries() const { return {{"os", os}, {"deviceId", deviceId}, {"gamePackageId", gamePackageId}}; }

    FIELDS(GetUserInformationRequest, ExtendedRequest)
};
struct GetUserInformationResponse {
    std::string email; // empty if the service knows none
    bool subscribed = false;

    FIELDS(GetUserInformationResponse, NoBase, email, subscribed)
};

}
