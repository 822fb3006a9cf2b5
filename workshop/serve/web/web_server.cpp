#include "workshop/serve/web/web_server.h"
#include <algorithm>
#include <arpa/inet.h>
#include <chrono>
#include <stdexcept>
#include <sys/socket.h>
#include <system_error>
#include <unistd.h>

namespace engine {

constexpr std::size_t LONGEST_HEAD = 64 << 10, LONGEST_BODY = 4 << 20; // bytes
constexpr int SILENCE = 30;                                            // seconds that a client may send nothing

std::string WebServer::Request::Header(const std::string& name) const {
    for (const auto& header : headers)
        if (header.first == name) return header.second;
    return "";
}

WebServer::WebServer(int wanted) {
    sockaddr_in address{};
    address.sin_port = htons(std::uint16_t(wanted));
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    const auto any = reinterpret_cast<sockaddr*>(&address);
    listener = socket(AF_INET, SOCK_STREAM, 0);
    const int yes = 1; // allows a port that another server has used a moment ago
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    if (listener < 0 || bind(listener, any, size) != 0 || listen(listener, 64) != 0 ||
        getsockname(listener, any, &size) != 0)
        throw std::system_error(errno, std::generic_category(), "no port is free for a server");
    port = ntohs(address.sin_port);
    listening = std::thread([this] { Listen(); });
}

WebServer::~WebServer() {
    std::unique_lock lock(mutex);
    isEnding = true;
    for (const int connection : connections) shutdown(connection, SHUT_RDWR);
    ending.notify_all();
    lock.unlock();
    shutdown(listener, SHUT_RDWR);
    listening.join();
    lock.lock();
    ending.wait(lock, [this] { return connections.empty(); });
    close(listener);
}

std::string WebServer::Address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port) + path;
}

void WebServer::Serve(const std::string& path, Reply reply) {
    Serve(path, [reply = std::move(reply)](const Request&) { return reply; });
}

void WebServer::Serve(const std::string& path, std::function<Reply(const Request&)> reply) {
    const std::lock_guard lock(mutex);
    replies[path] = std::move(reply);
}

std::vector<WebServer::Request> WebServer::Requests() const {
    const std::lock_guard lock(mutex);
    return requests;
}

void WebServer::Listen() {
    while (true) {
        const int connection = accept(listener, nullptr, nullptr);
        if (connection < 0 && Rest(0.05f)) continue; // too many connections are open, or the client has already left
        const std::lock_guard lock(mutex);
        if (isEnding) {
            if (connection >= 0) close(connection);
            return;
        }
        try {
            std::thread([this, connection] { Talk(connection); }).detach();
            connections.insert(connection);
        } catch (const std::system_error&) { // the system has no more threads
            close(connection);
        }
    }
}

// Waits. Returns false if the server ends in the meantime.
bool WebServer::Rest(float seconds) {
    std::unique_lock lock(mutex);
    return !ending.wait_for(lock, std::chrono::duration<float>(seconds), [this] { return isEnding; });
}

static WebServer::Request Read(int connection) {
    std::string text;
    const auto readUntil = [&](auto isEnough) {
        for (char block[4096]; !isEnough();) {
            const ssize_t size = recv(connection, block, sizeof block, 0);
            if (size <= 0) throw std::runtime_error("the client has gone");
            text.append(block, std::size_t(size));
        }
    };
    readUntil([&] {
        if (text.size() > LONGEST_HEAD) throw WebServer::Reply{.status = 431};
        return text.find("\r\n\r\n") != text.npos;
    });

    WebServer::Request request;
    std::size_t at = text.find(' ');
    request.method = text.substr(0, at);
    const std::string target = text.substr(at + 1, text.find(' ', at + 1) - at - 1);
    request.path = target.substr(0, target.find('?'));
    if (request.path.size() < target.size()) request.query = target.substr(request.path.size() + 1);
    std::size_t length = 0;
    for (at = text.find("\r\n") + 2; text.compare(at, 2, "\r\n") != 0; at = text.find("\r\n", at) + 2) {
        const std::size_t colon = text.find(':', at), end = text.find("\r\n", at);
        if (colon > end) throw WebServer::Reply{.status = 400};
        const std::size_t value = std::min(text.find_first_not_of(' ', colon + 1), end);
        request.headers.emplace_back(text.substr(at, colon - at), text.substr(value, end - value));
        if (request.headers.back().first == "Content-Length") length = std::stoul(request.headers.back().second);
    }
    if (length > LONGEST_BODY) throw WebServer::Reply{.status = 413, .body = "this is too long"};
    readUntil([&] { return text.size() >= at + 2 + length; });
    request.body = text.substr(at + 2, length);
    return request;
}

static void Write(int connection, const std::string& text) {
    for (std::size_t sent = 0; sent < text.size();) {
        const ssize_t size = send(connection, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
        if (size <= 0) return;
        sent += std::size_t(size);
    }
}

void WebServer::WriteSlowly(int connection, const std::string& text, float seconds) {
    const std::size_t parts = seconds > 0 ? 20 : 1, size = text.size() / parts + 1;
    for (std::size_t at = 0; at < text.size() && Rest(seconds / float(parts)); at += size)
        Write(connection, text.substr(at, size));
}

WebServer::Reply WebServer::Answer(int connection) {
    Request request;
    try {
        request = Read(connection);
    } catch (const Reply& refusal) {
        return refusal;
    }
    std::function<Reply(const Request&)> answer;
    {
        const std::lock_guard lock(mutex);
        if (keepsRequests) requests.push_back(request);
        if (const auto found = replies.find(request.path); found != replies.end()) answer = found->second;
    }
    return answer ? answer(request) : Reply{.status = 404, .body = "nothing is here"};
}

// A client that is still sending sees the refusal only if the server also receives the rest of the request.
static void LetFinish(int connection) {
    shutdown(connection, SHUT_WR);
    std::size_t rest = 16 * LONGEST_BODY;
    for (char block[4096]; rest > 0;) {
        const ssize_t size = recv(connection, block, sizeof block, 0);
        if (size <= 0) return;
        rest -= std::min(rest, std::size_t(size));
    }
}

void WebServer::Talk(int connection) {
    try {
        const timeval patience{.tv_sec = SILENCE};
        setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        const Reply reply = Answer(connection);
        std::string head = "HTTP/1.1 " + std::to_string(reply.status) +
                           " Told\r\nConnection: close\r\nContent-Length: " +
                           std::to_string(std::int64_t(reply.body.size()) - reply.extraBytes) + "\r\n";
        for (const auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
        Write(connection, head + "\r\n");
        const std::size_t middle = reply.body.size() / 2;
        if (Rest(reply.delay)) WriteSlowly(connection, reply.body.substr(0, middle), reply.length / 2);
        if (!reply.breaksOff && Rest(reply.stall)) WriteSlowly(connection, reply.body.substr(middle), reply.length / 2);
        if (reply.status == 413) LetFinish(connection);
    } catch (const std::exception&) {
        // Usually, the client has disconnected. Any other error also ends only this connection.
    }
    shutdown(connection, SHUT_RDWR);
    const std::lock_guard lock(mutex);
    close(connection);
    connections.erase(connection);
    ending.notify_all(); // before the lock is released, because the server may be destroyed right after that
}

}
