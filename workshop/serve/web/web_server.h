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

// A small HTTP server on this machine, for ./serve and for tests. Each request has a thread of its own.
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

        std::string Header(const std::string& name) const; // the value as it was sent; empty if there is no such header
    };
    struct Reply {
        int status = 200;
        Headers headers;
        std::string body;
        float delay = 0;             // seconds before the body
        float length = 0;            // seconds over which the body is sent evenly
        float stall = 0;             // seconds of silence in the middle of the body
        bool breaksOff = false;      // closes the connection in the middle of the body
        std::int64_t extraBytes = 0; // bytes by which the body is longer than its Content-Length; may be negative
    };

    explicit WebServer(int port = 0); // 0 for any free port
    ~WebServer();

    std::string Address(const std::string& path = "") const;
    void Serve(const std::string& path, Reply);                                // other paths are answered with 404
    void Serve(const std::string& path, std::function<Reply(const Request&)>); // called on another thread
    std::vector<Request> Requests() const;                                     // all received requests, in order
    bool keepsRequests = true; // for Requests(); false saves memory in a server that runs for long

private:
    void Listen();
    void Talk(int connection);
    Reply Answer(int connection);
    void WriteSlowly(int connection, const std::string& text, float seconds);
    bool Rest(float seconds);

    int listener = -1, port = 0;
    mutable std::mutex mutex;
    std::condition_variable ending;
    bool isEnding = false; // guarded by the mutex, like the containers below
    std::map<std::string, std::function<Reply(const Request&)>> replies;
    std::vector<Request> requests;
    std::set<int> connections; // sockets; each is closed by the thread that answers it
    std::thread listening;
};

}
