#pragma once
#include "game/services/cloud/http_client.h"

namespace turnsong {

// Where one of the maker's services is, and the token that it wants to see. The file services.json in the player's folder
// tells it, and ./serve writes that. A service that nobody has named there can't be reached.
struct CloudService {
    std::string address, cloudToken;

    static CloudService Find(const std::string& name) {
        return {Setting(name, "address"), Setting(name, "cloudToken")};
    }
    static std::string Setting(const std::string& name, const std::string& key); // any other that it has; or ""
    HttpPairs Headers() const { return {{"cloudToken", cloudToken}}; }
};

}
