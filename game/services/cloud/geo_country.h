#pragma once
#include "game/services/cloud/service_client.h"

namespace turnsong {

// Finds out which country the player is in, with a service that derives it from the device's IP address.
class GeoCountry : public ServiceClient {
public:
    using ServiceClient::ServiceClient;

    // Passes two values to the callback: whether the country is known, and its code, for example "DE".
    static void GetCurrentGeoCountry(const Callback<bool, std::string>&);
};

}
