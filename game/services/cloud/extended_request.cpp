#include "game/services/cloud/extended_request.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/device.h"

namespace turnsong {

REGISTER(ExtendedRequest)
REGISTER(GeneralResponse)

// REGISTER constructs a sample object to find the field offsets, and at that time there is no Device yet.
ExtendedRequest::ExtendedRequest() {
    if (!IsProvided<Device>()) return;
    deviceId = The<Device>().id;
    gamePackageId = The<Device>().packageId;
}

}
