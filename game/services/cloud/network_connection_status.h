#pragma once
#include "engine/base/signal.h"
#include "game/core/singleton.h"

namespace turnsong {

// Asks an address from time to time whether the device has a network. When it has failed to answer some times in a row
// there is none, and nobody asks any more until it is switched on again. Without an address nothing is asked.
// The scene tells it, or else the service "network".
class NetworkConnectionStatus : public TheOne<NetworkConnectionStatus> {
public:
    bool isChecking = false;
    bool isConnected = true;

    // ---- set in the scene
    std::string checkNetworkURL;
    float checkNetworkTime = 0; // seconds between two questions
    int checkNetworkCount = 0;  // failures in a row that mean no network
    bool activeOnEnable = false;

    int numberError = 0; // failures in a row so far

    void SetActive(bool isActive) { isChecking = isActive; }
    void checkNetwork(Callback<bool> onAnswer); // now, whatever else goes on

protected:
    void Start() override;
    void Enable() override;
    void Step() override;

private:
    Routine PingRoutine();
    Routine CheckRoutine(Callback<bool> onAnswer);

    float currentTime = 0; // seconds since the last question

    FIELDS(NetworkConnectionStatus, Component, checkNetworkURL, checkNetworkTime, checkNetworkCount, activeOnEnable)
    OPERATIONS(SetActive)
};

}
