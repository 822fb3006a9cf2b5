#pragma once
#include "engine/base/signal.h"
#include <string>

namespace turnsong {
using namespace engine;

// The country that the player is in, by the address of his device. Nobody is asked yet.
class GeoCountry {
public:
    static void GetCurrentGeoCountry(const Callback<bool, std::string>& cb) { cb(false, ""); }
};

}
