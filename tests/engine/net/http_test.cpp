#include "engine/base/log.h"
#include "engine/net/http.h"
#include "engine/store/files.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>
#include <netdb.h>

using namespace engine;
namespace fs = std::filesystem;

// Simulates a DNS server that doesn't answer. Numeric addresses don't need one.
extern "C" int getaddrinfo(const char*, const char*, const addrinfo*, addrinfo**) {
    std::this_thread::sleep_for(std::chrono::seconds(2));
    return EAI_AGAIN;
}

namespace {

class HttpTest : public testing::Test {
protected:
    const HttpAnswer& Wait(const std::shared_ptr<const HttpAnswer>& answer) {
        for (int i = 0; i < 2000 && !answer->IsDone(); ++i) http.Step(5);
        return *answer;
    }
    const HttpAnswer& Get(HttpRequest request) { return Wait(last = http.Send(std::move(request))); }

    TemporaryFolder folder;
    Log log;
    Provide<Log> providedLog{log};
    WebServer server;
    Http http;
    std::shared_ptr<const HttpAnswer> last;
};

}

TEST_F(HttpTest, SendsMethodHeadersInOrderAndRawBody) {
    server.Serve("/echo", [](const WebServer::Request& request) { return WebServer::Reply{.body = request.body}; });
    const std::string raw("a\0b\xFF&=", 6);
    for (const char* method : {"GET", "POST", "PUT"}) {
        HttpRequest request{.method = method, .address = server.Address("/echo?a=1&b=%20")};
        request.headers = {{"X-Second", "2"}, {"X-First", "1"}, {"X-Empty", ""}};
        request.body = raw;
        const HttpAnswer& answer = Get(request);
        EXPECT_EQ(answer.outcome, HttpOutcome::Answered) << answer.failure;
        EXPECT_EQ(answer.body, request.body);

        const WebServer::Request got = server.Requests().back();
        EXPECT_EQ(got.method, method);
        EXPECT_EQ(got.query, "a=1&b=%20");
        std::string order;
        for (const auto& header : got.headers)
            if (header.first.starts_with("X-")) order += header.first + header.second + " ";
        EXPECT_EQ(order, "X-Second2 X-First1 X-Empty ");
        EXPECT_EQ(got.Header("Content-Type"), "") << "no content type is added";
    }
}

TEST_F(HttpTest, DistinguishesAnswersErrorStatusesAndFailedConnections) {
    server.Serve("/good", {.headers = {{"X-Kind", "good"}}, .body = ""});
    server.Serve("/refused", {.status = 503, .body = "later"});
    server.Serve("/broken", {.body = std::string(1000, 'x'), .breaksOff = true});
    server.Serve("/slow", {.body = "x", .delay = 60});
    server.Serve("/moved", {.status = 302, .headers = {{"Location", "/good"}}});
    server.Serve("/round", {.status = 302, .headers = {{"Location", "/round"}}});
    server.Serve("/file", {.status = 302, .headers = {{"Location", "file:///etc/passwd"}}});
    const struct {
        std::string address;
        HttpOutcome outcome;
        int status;
    } cases[] = {
        {server.Address("/good"), HttpOutcome::Answered, 200},
        {server.Address("/moved"), HttpOutcome::Answered, 200},
        {server.Address("/refused"), HttpOutcome::Refused, 503},
        {server.Address("/nothing"), HttpOutcome::Refused, 404},
        {server.Address("/broken"), HttpOutcome::Failed, 200},
        {server.Address("/slow"), HttpOutcome::Failed, 200},
        {server.Address("/round"), HttpOutcome::Failed, 302},
        {server.Address("/file"), HttpOutcome::Failed, 302},
        {"http://127.0.0.1:1/", HttpOutcome::Failed, 0},
        {"file:///etc/passwd", HttpOutcome::Failed, 0},
        {"no address", HttpOutcome::Failed, 0},
        {"", HttpOutcome::Failed, 0},
    };
    for (const auto& c : cases) {
        const HttpAnswer& answer = Get({.address = c.address, .timeout = 0.5f});
        EXPECT_EQ(int(answer.outcome), int(c.outcome)) << c.address << ": " << answer.failure;
        EXPECT_EQ(answer.status, c.status) << c.address;
        EXPECT_EQ(answer.failure.empty(), c.outcome == HttpOutcome::Answered) << c.address;
    }
    EXPECT_EQ(Get({.address = server.Address("/refused")}).body, "later");
    EXPECT_EQ(Get({.address = server.Address("/good")}).headers.back(),
              (std::pair<std::string, std::string>("X-Kind", "good")));
}

TEST_F(HttpTest, FollowsNoRedirectWithHeadersAndRejectsHeaderInjection) {
    server.Serve("/moved", {.status = 302, .headers = {{"Location", "/other"}}});
    EXPECT_EQ(Get({.address = server.Address("/moved"), .headers = {{"token", "secret"}}}).outcome,
              HttpOutcome::Refused);
    EXPECT_EQ(server.Requests().size(), 1u);
    EXPECT_EQ(Get({.address = server.Address("/"), .headers = {{"name", "a\r\nadmin: yes"}}}).outcome,
              HttpOutcome::Failed);
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(HttpTest, WritesOnlyWholeAnswersToAFile) {
    const fs::path file = folder / "song.mp3";
    const std::string song(3'000'000, 's');
    server.Serve("/song", {.body = song});
    server.Serve("/broken", {.body = song, .breaksOff = true});
    server.Serve("/gone", {.status = 404, .body = "no such song"});
    server.Serve("/silent", {.body = song, .stall = 60});

    EXPECT_EQ(Get({.address = server.Address("/gone"), .file = file}).body, "no such song");
    EXPECT_EQ(Get({.address = server.Address("/broken"), .file = file}).outcome, HttpOutcome::Failed);
    EXPECT_EQ(Get({.address = server.Address("/silent"), .timeout = 1, .file = file}).outcome, HttpOutcome::Failed);
    EXPECT_TRUE(fs::is_empty(folder));
    const HttpAnswer& answer = Get({.address = server.Address("/song"), .file = file});
    EXPECT_EQ(answer.outcome, HttpOutcome::Answered);
    EXPECT_EQ(answer.progress, 1);
    EXPECT_EQ(answer.body, "");
    EXPECT_EQ(fs::file_size(file), song.size());
    EXPECT_EQ(Get({.address = server.Address("/song"), .file = folder / "none" / "song"}).outcome, HttpOutcome::Failed);
}

TEST_F(HttpTest, TwoRequestsCanDownloadToTheSameFile) {
    const fs::path file = folder / "song.mp3";
    const std::string song(3'000'000, 's');
    server.Serve("/song", {.body = song});
    const auto first = http.Send({.address = server.Address("/song"), .file = file});
    const auto second = http.Send({.address = server.Address("/song"), .file = file});
    EXPECT_EQ(Wait(first).outcome, HttpOutcome::Answered);
    EXPECT_EQ(Wait(second).outcome, HttpOutcome::Answered);
    EXPECT_EQ(ReadFile(file), song);
}

TEST_F(HttpTest, CancelsRequestsThatNobodyWaitsFor) {
    server.Serve("/slow", {.body = "x", .delay = 0.2f});
    std::string told;
    {
        const Thing owner;
        http.Send({.address = server.Address("/slow")}, {&owner, [&](const HttpAnswer&) { told += "gone "; }});
        http.Send({.address = server.Address("/slow"), .file = folder / "let go"});
        http.Step(5);
    }
    http.Send({.address = server.Address("/slow")},
              {ForEver(), [&](const HttpAnswer& answer) {
                   told += answer.body;
                   http.Send({.address = server.Address("/slow")},
                             {ForEver(), [&](const HttpAnswer&) { told += "again"; }});
                   throw std::runtime_error("a listener's fault");
               }});
    EXPECT_EQ(told, "") << "never within the call";
    for (int i = 0; i < 400 && told.size() < 6; ++i) http.Step(5);
    EXPECT_EQ(told, "xagain");
    EXPECT_TRUE(log.Has("a listener's fault"));
    EXPECT_TRUE(fs::is_empty(folder));
}

TEST_F(HttpTest, CancellingDoesNotWaitForDns) {
    auto answer = http.Send({.address = "http://songs.example/"});
    http.Step();
    const auto begin = std::chrono::steady_clock::now();
    answer = nullptr;
    http.Step();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
}

TEST_F(HttpTest, SendsARequestEvenIfNobodyWaitsForTheAnswer) {
    http.Send({.method = "POST", .address = server.Address("/note"), .body = "played"});
    for (int i = 0; i < 400 && server.Requests().empty(); ++i) http.Step(5);
    ASSERT_EQ(server.Requests().size(), 1u);
    EXPECT_EQ(server.Requests()[0].body, "played");
}

TEST_F(HttpTest, LocalRequestsBypassTheProxy) {
    server.Serve("/here", {.body = "here"});
    setenv("http_proxy", "http://127.0.0.1:1", true);
    EXPECT_EQ(Get({.address = server.Address("/here")}).body, "here");
    unsetenv("http_proxy");
}

TEST(UrlEncode, LeavesOnlyUnreservedLetters) {
    EXPECT_EQ(UrlEncode("Az09-._~"), "Az09-._~");
    EXPECT_EQ(UrlEncode("a b&ơ/"), "a%20b%26%C6%A1%2F");
}
