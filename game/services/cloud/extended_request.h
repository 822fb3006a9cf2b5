#pragma once
#include "engine/base/record.h"

namespace turnsong {
using namespace engine;

// What most services want to know of who asks. Requests derive from it.
struct ExtendedRequest {
    std::string deviceId, gamePackageId, os = "android";

    ExtendedRequest(); // of this device and game

    FIELDS(ExtendedRequest, NoBase, deviceId, gamePackageId, os)
};

// The answer of a service that only tells whether it worked. Others derive from it.
struct GeneralResponse {
    bool success = false;

    FIELDS(GeneralResponse, NoBase, success)
};

}
