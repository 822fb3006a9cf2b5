#pragma once
#include <string>
#include <vector>

namespace engine {

class Settings;

std::string MakeUuid();       // differs from all others, also in runs with the same seed
std::string SystemLanguage(); // "de" for example, or "en" if the system names none

// What the game knows of the phone, or of what stands in for it. Tests write it, and read what it was asked to do.
struct Device {
    std::string id; // a random one, made at the first start and kept
    std::string packageId = "turnsong";
    std::string version = "1.0.0";
    std::string language = "en"; // of the system
    std::string model = "desktop";
    bool hasBluetoothOutput = false;
    bool isLandscape = false; // held across
    int refreshRate = 60;     // frames a second that its screen can show
    int frameRate = 0;        // that the game asks for; 0: as many as the screen shows

    std::vector<std::string> openedLinks;
    int pulses = 0; // of haptics
    bool arePulsesOn = true;
    int reviewRequests = 0;    // times that the player was asked to rate the game
    bool opensLinks = false;   // hands links to the system; else they are only noted
    bool sharesCopies = false; // with other programs; else they stay in the game

    void TakeId(Settings&); // the one that is kept there, or a new one

    // Only web addresses are opened, wherever the link came from.
    bool OpenLink(const std::string& address);
    void Copy(const std::string& text);
    std::string Copied() const; // last, here or elsewhere
    void Pulse() { pulses += arePulsesOn; }

private:
    std::string clipboard;
};

}
