#pragma once
#include "engine/base/signal.h"
#include <string>
#include <vector>

namespace engine {

// What the game knows of the phone, or of what stands in for it. Tests write it, and read what it was asked to do.
struct Device {
    std::string id;                                         // a random one, made at the first start and kept
    std::string packageId = "turnsong";
    std::string version = "1.0.0";
    std::string language = "en";                            // of the system
    std::string model = "desktop";
    bool isOnline = true;
    bool hasBluetoothOutput = false;
    bool isLandscape = false;

    std::string clipboard;
    std::vector<std::string> openedLinks;
    int pulses = 0;                                         // of haptics
    bool arePulsesOn = true;
    bool opensLinks = false;                                // hands links to the system; else they are only noted

    // Only web addresses are opened, wherever the link came from.
    bool OpenLink(const std::string& address);
    void Pulse() { pulses += arePulsesOn; }
};

}
