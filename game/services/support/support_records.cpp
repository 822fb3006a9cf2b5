#include "game/services/support/support_records.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/device.h"

namespace turnsong {

// The sample that tells where the fields lie is made before there is a device.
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
