#pragma once
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/signal.h"
#include "engine/scene/component.h"
#include "game/services/cloud/extended_request.h"
#include "game/services/cloud/http_client.h"
#include <memory>

namespace turnsong {

// A request that keeps its response. SendRequest then returns that instead of asking the service again.
template<class T> class ICachableRequest {
public:
    virtual ~ICachableRequest() = default;
    virtual void SetCachedResponse(const T&) = 0;
    virtual const T& GetCachedResponse() const = 0;
    virtual bool HasCachedResponse() const = 0;
};

// Base of the clients, each of which talks to one service. Requests run on a host component that outlives the scenes.
//
//     SendRequest<GetBoardResponse>(httpClient->Get(address + "/board", {{"cloudToken", token}}), onSuccess, onFailed);
class ServiceClient {
public:
    explicit ServiceClient(Component& host) : host(&host), httpClient(std::make_unique<HttpClient>()) {}
    virtual ~ServiceClient() = default;

    // Sends a request and reads the JSON response into a T. Each call ends in one of the two callbacks. The request
    // fails if the server reports an error, if the response can't be read or lacks the key T::NEEDED, or if the routine
    // is empty. While requests are switched off (GameConfig::IS_CALL_API_REQUEST), it always fails. A GeneralResponse
    // reaches onSuccess even with an error status, because it can say why the service refused; `success` is then false.
    template<class T> void SendRequest(Routine request, Callback<const T&> onSuccess, Callback<> onFailed) {
        const auto take = [onSuccess](const std::string& text, bool isRefusal) {
            constexpr bool canRefuse = std::is_base_of_v<GeneralResponse, T>;
            if (isRefusal && !canRefuse) return false;
            T response;
            const char* needed = nullptr;
            if constexpr (requires { T::NEEDED; }) needed = T::NEEDED;
            if (!ReadAnswer(text, needed, TypeOf<T>(), BeginOf(response))) return false;
            if constexpr (canRefuse) response.success &= !isRefusal;
            onSuccess(response);
            return true;
        };
        Start(Run(std::move(request), take, std::move(onFailed)));
    }

    // Uses the cached response if there is one. Otherwise sends the request and caches its response.
    template<class T> void SendRequest(std::shared_ptr<ICachableRequest<T>> cachable, Routine request,
                                       Callback<const T&> onSuccess, Callback<> onFailed) {
        if (cachable->HasCachedResponse() && onSuccess) {
            LogInfo("LOAD RESPONSE FROM CACHE: {}", WriteJson(cachable->GetCachedResponse(), true));
            return onSuccess(cachable->GetCachedResponse());
        }
        const auto keep = [cachable, onSuccess](const T& response) {
            cachable->SetCachedResponse(response);
            onSuccess(response);
        };
        SendRequest<T>(std::move(request), {ForEver(), keep}, std::move(onFailed));
    }

protected:
    Ref<Component> host;
    std::unique_ptr<IHttpClient> httpClient;

private:
    static bool ReadAnswer(const std::string& text, const char* needed, const Type&, void* record);
    static Routine Run(Routine request, std::function<bool(const std::string&, bool isRefusal)> take,
                       Callback<> onFailed);
    void Start(Routine);
};

}
