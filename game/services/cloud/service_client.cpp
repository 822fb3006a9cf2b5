#include "game/services/cloud/service_client.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"

namespace turnsong {

bool ServiceClient::ReadAnswer(const std::string& text, const char* needed, const Type& type, void* record) {
    DebugLog::Log("{}", text);
    if (text.empty()) return false;
    if (needed && !Json::parse(text, nullptr, false).contains(needed)) return false;
    const auto faults = ReadJson(text, type, record);
    for (const std::string& fault : faults) LogError("An answer of a service can't be read: {}", fault);
    return faults.empty();
}

void ServiceClient::Start(Routine routine) { host->StartRoutine(std::move(routine)); }

Routine ServiceClient::Run(Routine request, std::function<bool(const std::string&, bool isRefusal)> take,
                           Callback<> onFailed) {
    if (GameConfig::IS_CALL_API_REQUEST < 1 || !request.IsRunning()) {
        co_yield NextFrame(); // never call onFailed before SendRequest has returned
        onFailed();
        co_return;
    }
    while (request.Step()) {
        if (const auto* error = request.As<HttpError>()) {
            LogError("{}", error->message);
            if (!error->isOfServer || !take(error->data, true)) onFailed();
            co_return;
        }
        if (const auto* response = request.As<HttpResponse>()) {
            if (!take(response->data, false)) onFailed();
            co_return;
        }
        co_yield request.Value();
    }
}

}
