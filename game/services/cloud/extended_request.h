#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// Base of requests: identifies the sender to the service.
struct ExtendedRequest {
    std::string deviceId, gamePackageId, os = "android";

    ExtendedRequest(); // fills in the ids of this device and this game

    FIELDS(ExtendedRequest, NoBase, deviceId, gamePackageId, os)
};

// A response that only says whether the request succeeded. Base of other responses.
struct GeneralResponse {
    bool success = false;

    FIELDS(GeneralResponse, NoBase, success)
};

}
