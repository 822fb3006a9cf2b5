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
    float timeout = 30; // seconds: for all of it, or without much news of a file
    std::string file;   // a good answer goes there instead of into memory
};

enum class HttpOutcome { Waiting, Answered, Refused, NotConnected }; // Refused: an error status came back

struct HttpAnswer {
    HttpOutcome outcome = HttpOutcome::Waiting;
    int status = 0;
    std::string body;
    std::string failure; // what went wrong, in words
    std::vector<std::pair<std::string, std::string>> headers;
    float progress = 0; // 0 to 1, if the server told the length

    bool IsDone() const { return outcome != HttpOutcome::Waiting; }
};

// Requests on their way, stepped once a frame. A request is given up when nobody waits for it any more: neither who
// holds its answer nor the owner of `onDone`. One that was sent without either, and not for a file, only has to arrive.
// One with headers isn't led on to other addresses: they may hold secrets.
class Http {
public:
    Http();
    ~Http();

    std::shared_ptr<const HttpAnswer> Send(HttpRequest, Callback<const HttpAnswer&> onDone = {});
    void Step(int patience = 0); // milliseconds: headless frames are faster than any server
    int Sent() const { return sent; }

private:
    struct Transfer;
    void Take(Transfer&, int result);

    void* multi;  // of the library
    int sent = 0; // requests so far
    std::vector<std::unique_ptr<Transfer>> transfers;
};

// For routines: co_yield UntilDone(answer);
inline Until UntilDone(std::shared_ptr<const HttpAnswer> answer) {
    return {[answer] { return answer->IsDone(); }};
}

std::string EscapeForAddress(std::string_view text);
std::string FromAddress(std::string_view escaped); // a value of a query: "a%20b+c" is "a b c"

}
