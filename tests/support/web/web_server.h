#pragma once
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

// An HTTP server on this machine that answers as a test tells it, each request on a thread of its own.
//
//     WebServer server;
//     server.Serve("/scores", {.body = "[]"});
//     http.Send({.address = server.Address("/scores")});
class WebServer {
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;
    struct Request {
        std::string method, path, query; // the query without its "?"
        Headers headers;
        std::string body;

        std::string Header(const std::string& name) const; // as it was sent; empty if it wasn't
    };
    struct Reply {
        int status = 200;
        Headers headers;
        std::string body;
        float delay = 0;        // seconds before the body
        float length = 0;       // seconds that it takes, at an even pace
        float stall = 0;        // seconds of silence in the middle of it
        bool breaksOff = false; // there
        std::int64_t lie = 0;   // bytes more, or less, than the length that is told
    };

    explicit WebServer(int port = 0); // 0: any that is free
    ~WebServer();

    std::string Address(const std::string& path = "") const;
    void Serve(const std::string& path, Reply);                                // all else is answered with 404
    void Serve(const std::string& path, std::function<Reply(const Request&)>); // called on another thread
    std::vector<Request> Requests() const;                                     // all that came, in order
    bool keepsRequests = true;                                                 // for them; false: it runs for long

private:
    void Listen();
    void Talk(int connection);
    Reply Answer(int connection);
    void WriteSlowly(int connection, const std::string& text, float seconds);
    bool Rest(float seconds);

    int listener = -1, port = 0;
    mutable std::mutex mutex;
    std::condition_variable ending;
    bool isEnding = false; // guarded, as all below
    std::map<std::string, std::function<Reply(const Request&)>> replies;
    std::vector<Request> requests;
    std::set<int> connections; // those that are being answered, each by a thread that closes it
    std::thread listening;
};

}
