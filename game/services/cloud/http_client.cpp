#include "game/services/cloud/http_client.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/net/http.h"
#include "game/core/debug_log.h"
#include <algorithm>
#include <filesystem>

namespace turnsong {

namespace {

Routine Run(HttpRequest request) {
    if (request.method == "POST") LogInfo("{}", request.address);
    if (request.method == "GET") DebugLog::Log("HttpClient: {}", request.address);
    const std::string file = request.file;
    const auto answer = The<Http>().Send(std::move(request));
    while (!answer->IsDone()) co_yield HttpProgress{answer->progress};
    if (answer->outcome == HttpOutcome::Failed) {
        DebugLog::Log("{}", answer->failure);
        co_yield HttpError{"Connection error!!!"};
    } else if (answer->outcome == HttpOutcome::Refused) {
        co_yield HttpError{.message = "Protocol error, checking url again!!!", .isOfServer = true, .data = answer->body};
    } else {
        std::error_code none;
        const std::uint64_t size = file.empty() ? answer->body.size() : std::filesystem::file_size(file, none);
        co_yield HttpResponse{.data = answer->body, .size = none ? 0 : size};
    }
}

std::string WithQueries(std::string url, const HttpPairs& queries) {
    char before = '?';
    if (queries.empty()) url += before;
    for (const auto& [name, value] : queries) url += std::exchange(before, '&') + name + "=" + UrlEncode(value);
    return url;
}

}

Routine HttpClient::Get(std::string url, HttpPairs headers, std::optional<HttpPairs> queries) {
    if (queries) url = WithQueries(std::move(url), *queries);
    return Run({.address = std::move(url), .headers = std::move(headers)});
}

Routine HttpClient::GetFile(std::string url, std::string file) {
    return Run({.address = std::move(url), .file = std::move(file)});
}

Routine HttpClient::Send(std::string method, std::string url, std::string json, HttpPairs headers) {
    if (method == "POST") {
        std::erase_if(headers, [](const auto& header) { return ToLower(header.first) == "content-type"; });
        headers.emplace_back("Content-Type", "application/json");
    }
    return Run(
        {.method = std::move(method), .address = std::move(url), .headers = std::move(headers), .body = std::move(json)});
}

}
