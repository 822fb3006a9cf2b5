#include "game/services/cloud/geo_country.h"
#include "engine/base/register.h"
#include "game/services/cloud/application_client.h"
#include "game/services/cloud/cloud_service.h"

namespace turnsong {

namespace {

struct Country {
    std::string status, countryCode;

    FIELDS(Country, NoBase, status, countryCode)
};
REGISTER(Country)

}

SERVICE_CLIENT(GeoCountry, GeoCountry)

void GeoCountry::GetCurrentGeoCountry(const Callback<bool, std::string>& cb) {
    const std::string address = CloudService::Find("country").address;
    if (address.empty()) return cb(false, "");
    GeoCountry& client = ApplicationClient::Get<GeoCountry>();
    client.SendRequest<Country>(
        client.httpClient->Get(address),
        {ForEver(), [cb](const Country& answer) { cb(answer.status == "success", answer.countryCode); }},
        {ForEver(), [cb] { cb(false, ""); }});
}

}
