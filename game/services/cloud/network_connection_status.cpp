#include "game/services/cloud/network_connection_status.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/net/http.h"
#include "engine/scene/game.h"
#include "game/services/cloud/cloud_service.h"

namespace turnsong {

REGISTER(NetworkConnectionStatus)

void NetworkConnectionStatus::Start() {
    if (checkNetworkURL.empty()) checkNetworkURL = CloudService::Find("network").address;
}

void NetworkConnectionStatus::Enable() {
    if (activeOnEnable) isChecking = true;
}

void NetworkConnectionStatus::Step() {
    if (!isChecking || checkNetworkURL.empty()) return;
    currentTime += float(object->game->clock.delta);
    if (currentTime <= checkNetworkTime) return;
    currentTime = 0;
    StartRoutine(PingRoutine());
}

Routine NetworkConnectionStatus::PingRoutine() {
    const auto answer = The<Http>().Send({.address = checkNetworkURL});
    co_yield UntilDone(answer);
    numberError = answer->outcome == HttpOutcome::Answered ? 0 : numberError + 1;
    isConnected = numberError < checkNetworkCount;
    if (isConnected) co_return;
    LogInfo("CHECKED NETWORK ERROR :: PING URL {}", checkNetworkURL);
    isChecking = false;
}

void NetworkConnectionStatus::checkNetwork(Callback<bool> onAnswer) { StartRoutine(CheckRoutine(std::move(onAnswer))); }

Routine NetworkConnectionStatus::CheckRoutine(Callback<bool> onAnswer) {
    const auto answer = The<Http>().Send({.address = checkNetworkURL});
    co_yield UntilDone(answer);
    onAnswer(answer->outcome == HttpOutcome::Answered);
}

}
