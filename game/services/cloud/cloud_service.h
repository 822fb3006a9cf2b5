#pragma once
#include "game/services/cloud/http_client.h"

namespace turnsong {

// The address of one of the game's online services, and the token that it expects. They come from services.json in the
// player's data folder, which ./serve writes. A service that isn't listed there can't be reached.
struct CloudService {
    std::string address, cloudToken;

    static CloudService Find(const std::string& name) {
        return {Setting(name, "address"), Setting(name, "cloudToken")};
    }
    static std::string Setting(const std::string& name, const std::string& key); // any value of a service, or ""
    HttpPairs Headers() const { return {{"cloudToken", cloudToken}}; }
};

}
