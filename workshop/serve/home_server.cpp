#include "workshop/serve/home_server.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "engine/store/files.h"
#include <iostream>
#include <sys/stat.h>

namespace turnsong {

namespace fs = std::filesystem;

namespace {

std::vector<void (*)(HomeServer&)>& Services() {
    static std::vector<void (*)(HomeServer&)> services;
    return services;
}

// While an instance exists, new files can be read only by their owner.
struct OnlyForOwner {
    const mode_t before = umask(077);
    ~OnlyForOwner() { umask(before); }
};

Database OpenForOwner(const fs::path& file) {
    const OnlyForOwner only;
    return Database(file);
}

Json ReadQuery(std::string_view query) {
    Json values = Json::object();
    for (const std::string_view pair : Split(query, "&")) {
        const std::size_t sign = std::min(pair.find('='), pair.size());
        values[UrlDecode(pair.substr(0, sign))] = UrlDecode(pair.substr(std::min(sign + 1, pair.size())));
    }
    return values;
}

Json ReadObject(const std::string& text) try {
    Json values = ParseJson(text);
    if (!values.is_object()) throw std::invalid_argument("this is no object");
    return values;
} catch (const std::runtime_error& error) { // the text is nested too deeply
    throw std::invalid_argument(error.what());
}

Json ReadValues(const fs::path& file) try {
    return fs::exists(file) ? ReadObject(ReadFile(file)) : Json::object();
} catch (const std::exception& error) {
    throw std::runtime_error(file.string() + " can't be read: " + error.what());
}

// Anyone can send requests, so the terminal shows none of their text, only known methods and paths.
void TellRefusal(const WebServer::Request& request, int status, const char* reason) {
    const bool isKnown = request.method == "GET" || request.method == "POST";
    std::cout << "  " << (isKnown ? request.method : "?") << " " << request.path << ": " << status << " " << reason
              << std::endl;
}

}

HomeServer::Service::Service(void (*add)(HomeServer&)) { Services().push_back(add); }

HomeServer::HomeServer(const fs::path& file, int port) try : database(OpenForOwner(file)), web(port) {
    database.Run("CREATE TABLE IF NOT EXISTS tokens (name TEXT PRIMARY KEY, token TEXT) WITHOUT ROWID");
    remoteValues["ISCLLAPI"] = 1;
    for (const auto add : Services()) add(*this);
} catch (const std::system_error&) { // the port is taken
    throw;
} catch (const std::exception& error) {
    throw std::runtime_error(file.string() + " can't be used: " + error.what() +
                             ". If it is damaged, move it away, and the next ./serve makes a new one.");
}

// ---- for players

static void Write(const fs::path& folder, const char* name, const Json& json) {
    if (!Files(folder).Write(name, json.dump(4) + "\n"))
        throw std::runtime_error("can't write " + (folder / name).string());
}

void HomeServer::ConfigurePlayer(const fs::path& folder) const {
    Json values = ReadValues(folder / "remote_values.json");
    values.update(remoteValues);
    Write(folder, "remote_values.json", values);
    const OnlyForOwner only;
    Write(folder, "services.json", services);
}

// ---- for services

void HomeServer::Offer(const std::string& service, const std::string& token) {
    services[service] = {{"address", web.Address("/" + service)}, {"cloudToken", TokenFor(token)}};
}

std::string HomeServer::TokenFor(const std::string& name) {
    database.Run("INSERT OR IGNORE INTO tokens VALUES (?, ?)", {name, MakeUuid()});
    return database.Run("SELECT token FROM tokens WHERE name = ?", {name})[0]["token"];
}

void HomeServer::Get(const std::string& path, Answer answer) {
    answers["GET " + path] = std::move(answer);
    web.Serve(path, [this](const WebServer::Request& request) { return Reply(request); });
}

void HomeServer::Post(const std::string& path, Answer answer) {
    answers["POST " + path] = std::move(answer);
    web.Serve(path, [this](const WebServer::Request& request) { return Reply(request); });
}

WebServer::Reply HomeServer::Reply(const WebServer::Request& request) {
    const auto refuse = [&request](int status, const char* reason) {
        TellRefusal(request, status, reason);
        return WebServer::Reply{.status = status, .body = Json{{"success", false}, {"message", reason}}.dump()};
    };
    const std::string service = request.path.substr(1, request.path.find('/', 1) - 1);
    if (request.Header("cloudToken") != services.at(service).at("cloudToken").get<std::string>())
        return refuse(403, "wrong token");
    const auto answer = answers.find(request.method + " " + request.path);
    if (answer == answers.end()) return refuse(405, "nobody answers this method");
    const std::lock_guard lock(asking);
    try {
        const Json asked = request.method == "GET" ? ReadQuery(request.query) : ReadObject(request.body);
        return {.headers = {{"Content-Type", "application/json"}}, .body = answer->second(asked).dump()};
    } catch (const Json::exception&) {
        return refuse(400, "this can't be read"); // error.what() would quote the request
    } catch (const std::invalid_argument& error) {
        return refuse(400, error.what());
    } catch (const std::exception& error) {
        return refuse(500, error.what());
    }
}

int ReadWholeNumber(const Json& query, const char* key, int otherwise) {
    const auto number = ReadInteger(query.value(key, ""));
    return number ? int(std::clamp<std::int64_t>(*number, 0, 1'000'000)) : otherwise;
}

}
