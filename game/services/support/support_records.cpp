#include "game/services/support/support_records.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/device.h"

namespace turnsong {

// REGISTER constructs a sample object to find the field offsets, and at that time there is no Device yet.
Feedback::Feedback() {
    if (!IsProvided<Device>()) return;
    userId = The<Device>().id;
    gamePackageId = The<Device>().packageId;
}

REGISTER(Feedback)
REGISTER(SendFeedbackRequest)
REGISTER(SendFeedbackResponse)
REGISTER(FollowUsRequest)
REGISTER(FollowUsResponse)
REGISTER(SubscribeRequest)
REGISTER(UnsubscribeRequest)
REGISTER(GetUserInformationRequest)
REGISTER(GetUserInformationResponse)

}
