#pragma once
#include "engine/base/signal.h"
#include "game/core/singleton.h"

namespace turnsong {

// Checks regularly whether the device is online, by requesting a URL. After several failures in a row the device counts
// as offline, and the checks stop until SetActive(true). The URL is set in the template, or else taken from the service
// "network". Without a URL there are no checks.
class NetworkConnectionStatus : public TheOne<NetworkConnectionStatus> {
public:
    bool isChecking = false;
    bool isConnected = true;

    // ---- set in the template
    std::string checkNetworkURL;
    float checkNetworkTime = 0; // seconds between two checks
    int checkNetworkCount = 0;  // failures in a row after which the device counts as offline
    bool activeOnEnable = false;

    int numberError = 0; // failures in a row so far

    void SetActive(bool isActive) { isChecking = isActive; }
    void checkNetwork(Callback<bool> onAnswer); // checks once, right now, even if the regular checks are off

protected:
    void Start() override;
    void Enable() override;
    void Step() override;

private:
    Routine PingRoutine();
    Routine CheckRoutine(Callback<bool> onAnswer);

    float currentTime = 0; // seconds since the last check

    FIELDS(NetworkConnectionStatus, Component, checkNetworkURL, checkNetworkTime, checkNetworkCount, activeOnEnable)
    OPERATIONS(SetActive)
};

}
