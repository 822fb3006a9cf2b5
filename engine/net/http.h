#pragma once
#include "engine/base/signal.h"
#include "engine/scene/routine.h"
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

struct HttpRequest {
    std::string method = "GET";                               // GET, POST, PUT
    std::string address;                                      // http and https only
    std::vector<std::pair<std::string, std::string>> headers; // sent in this order
    std::string body;
    float timeout = 30; // seconds: for the whole request, or how long a download to `file` may stall
    std::string file;   // if set, a successful response is saved there instead of in memory
};

enum class HttpOutcome { Waiting, Answered, Refused, Failed }; // Refused: an error status; Failed: no usable answer

struct HttpAnswer {
    HttpOutcome outcome = HttpOutcome::Waiting;
    int status = 0;
    std::string body;
    std::string failure;
    std::vector<std::pair<std::string, std::string>> headers;
    float progress = 0; // 0 to 1, if the server has sent the length

    bool IsDone() const { return outcome != HttpOutcome::Waiting; }
};

// Sends requests without blocking. A request is cancelled once its result can't reach any code: its answer isn't
// referenced any more, and the owner of `onDone` was destroyed. Requests without `onDone` whose answer was never kept
// are completed nevertheless, unless they download a file. Requests with headers don't follow redirects, because the
// headers may hold secrets.
class Http {
public:
    Http();
    ~Http();

    std::shared_ptr<const HttpAnswer> Send(HttpRequest, Callback<const HttpAnswer&> onDone = {});
    // Call this once a frame. Headless runs pass how many ms to wait for answers, because their frames are faster than
    // any server.
    void Step(int patience = 0);
    int Sent() const { return sent; }

private:
    struct Transfer;
    void Finish(Transfer&, int result);

    void* multi;  // libcurl's handle for all transfers
    int sent = 0; // requests so far
    std::vector<std::unique_ptr<Transfer>> transfers;
};

// For routines: co_yield UntilDone(answer);
inline Until UntilDone(std::shared_ptr<const HttpAnswer> answer) {
    return {[answer] { return answer->IsDone(); }};
}

std::string UrlEncode(std::string_view text);
std::string UrlDecode(std::string_view escaped); // decodes a value of a query: "a%20b+c" is "a b c"

}
