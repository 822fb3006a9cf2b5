#pragma once
#include "engine/base/json.h"
#include "engine/scene/routine.h"
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace turnsong {
using namespace engine;

// What a request's routine hands on: its progress in each frame, and one of the others at the end.
struct HttpProgress {
    float progress = 0; // 0 to 1
};
struct HttpResponse {
    std::string data;       // empty when it went to a file
    std::uint64_t size = 0; // bytes, wherever they went
    bool isCached = false;  // nothing was asked for
};
struct HttpError {
    std::string message;     // for the log
    bool isOfFile = false;   // it has come, and can't be used
    bool isOfServer = false; // it has answered that there is none
};

using HttpPairs = std::vector<std::pair<std::string, std::string>>; // sent in this order

// Talks to servers. What it returns is sent when it is first stepped. A server that reports an error has failed.
class IHttpClient {
public:
    virtual ~IHttpClient() = default;

    // Without queries the address stays as it is.
    virtual Routine Get(std::string url, HttpPairs headers = {}, std::optional<HttpPairs> queries = {}) = 0;
    virtual Routine GetFile(std::string url, std::string file) = 0; // which is written when all of it has come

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
