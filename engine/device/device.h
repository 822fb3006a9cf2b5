#pragma once
#include <string>
#include <vector>

namespace engine {

class Settings;

std::string MakeUuid();       // differs from all others, even in runs with the same seed
std::string SystemLanguage(); // "de" for example, or "en" if the system names none

// The phone, or the computer that stands in for it. Tests set its properties, and check what the game did with it.
struct Device {
    std::string id; // random; created at the first start, then stored
    std::string packageId = "turnsong";
    std::string version = "1.0.0";
    std::string language = "en"; // the system's language
    std::string model = "desktop";
    bool hasBluetoothOutput = false;
    bool isLandscape = false; // set for scenes that need the device turned sideways
    int refreshRate = 60;     // frames per second that the screen can show
    int frameRate = 0;        // the game's limit, in frames per second; 0 for none

    std::vector<std::string> openedLinks;
    int vibrations = 0;
    bool isVibrationOn = true;
    int reviewRequests = 0;           // times that the player was asked to rate the game
    bool opensLinks = false;          // opens links in the browser; otherwise they are only added to `openedLinks`
    bool usesSystemClipboard = false; // uses the system's clipboard; otherwise the game has its own

    void TakeId(Settings&); // loads the stored id, or creates and stores one

    // Opens a web address. Returns false for any other link, without opening it, because links can come from servers.
    bool OpenLink(const std::string& address);
    void Copy(const std::string& text);
    std::string ClipboardText() const;
    void Vibrate() { vibrations += isVibrationOn; }

private:
    std::string clipboard;
};

}
