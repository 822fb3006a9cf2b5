#pragma once
#include "engine/base/json.h"
#include "engine/scene/routine.h"
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace turnsong {
using namespace engine;

// A request's routine yields an HttpProgress in every frame, and an HttpResponse or HttpError at the end.
struct HttpProgress {
    float progress = 0; // 0 to 1
};
struct HttpResponse {
    std::string data;       // empty if the response was saved to a file
    std::uint64_t size = 0; // in bytes, even if the response was saved to a file
    bool isCached = false;  // found on the device, so no request was sent
};
struct HttpError {
    std::string message;     // for the log
    bool isOfFile = false;   // the file was downloaded, but can't be used
    bool isOfServer = false; // the server answered with an error status
    std::string data;        // its answer, which may say why
};

using HttpPairs = std::vector<std::pair<std::string, std::string>>; // sent in this order

// Sends HTTP requests. A request is sent when its routine takes its first step. An error status yields an HttpError.
class IHttpClient {
public:
    virtual ~IHttpClient() = default;

    // If `queries` is nullopt, the URL is sent unchanged. An empty list still adds a "?".
    virtual Routine Get(std::string url, HttpPairs headers = {}, std::optional<HttpPairs> queries = {}) = 0;
    virtual Routine GetFile(std::string url, std::string file) = 0; // `file` appears once the download is complete

    template<class T> Routine Put(std::string url, const T& data, HttpPairs headers = {}) {
        return Send("PUT", std::move(url), WriteJson(data, true), std::move(headers));
    }
    template<class T> Routine Post(std::string url, const T& data, HttpPairs headers = {}) {
        return Send("POST", std::move(url), WriteJson(data, true), std::move(headers));
    }

protected:
    virtual Routine Send(std::string method, std::string url, std::string json, HttpPairs headers) = 0;
};

class HttpClient : public IHttpClient {
public:
    Routine Get(std::string url, HttpPairs headers = {}, std::optional<HttpPairs> queries = {}) override;
    Routine GetFile(std::string url, std::string file) override;

protected:
    Routine Send(std::string method, std::string url, std::string json, HttpPairs headers) override;
};

}
