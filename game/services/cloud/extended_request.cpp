#include "game/services/cloud/extended_request.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/device/device.h"

namespace turnsong {

REGISTER(ExtendedRequest)
REGISTER(GeneralResponse)

// The sample that tells where the fields lie is made before there is a device.
ExtendedRequest::ExtendedRequest() {
    if (!IsProvided<Device>()) return;
    deviceId = The<Device>().id;
    gamePackageId = The<Device>().packageId;
}

}
