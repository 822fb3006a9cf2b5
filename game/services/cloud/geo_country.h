#pragma once
#include "game/services/cloud/service_client.h"

namespace turnsong {

// The country that the player is in, as a service tells it that knows his device's address.
class GeoCountry : public ServiceClient {
public:
    using ServiceClient::ServiceClient;

    // Hears whether it is known, and its code, "DE" for example.
    static void GetCurrentGeoCountry(const Callback<bool, std::string>&);
};

}
