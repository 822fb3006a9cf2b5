// Stands in for the content server on this machine:
//
//     serve FOLDER    offers new songs to the player whose data lies in the folder, until it is ended

#include "engine/base/json_tree.h"
#include "engine/store/files.h"
#include "tests/support/web/web_server.h"
#include "workshop/pack/server.h"
#include <csignal>
#include <iostream>

namespace fs = std::filesystem;
using engine::Json;
using engine::ReadFile;
using engine::WebServer;

namespace {

constexpr float BYTES_A_SECOND = 1 << 20; // as on a phone, so that one sees songs arrive

void Offer(WebServer& server, const fs::path& file) {
    server.Serve("/" + file.filename().string(), [file](const WebServer::Request& request) {
        std::cout << "  " << request.path << std::endl;
        const std::string bytes = ReadFile(file);
        return WebServer::Reply{.body = bytes, .length = float(bytes.size()) / BYTES_A_SECOND};
    });
}

// Into the values that this player's game starts with. Others that stand there stay. A changed catalogue has another
// address, so it is fetched at the next start and not after its usual hours.
void TellPlayer(const fs::path& folder, const fs::path& catalogue) {
    const fs::path file = folder / "remote_values.json";
    Json values = fs::exists(file) ? Json::parse(ReadFile(file)) : Json::object();
    values["ISCLLAPI"] = 1;
    values["SONGDTURL"] = SERVER + ("/SongData?" + std::to_string(std::hash<std::string>()(ReadFile(catalogue))));
    if (!engine::Files(folder).Write("remote_values.json", values.dump(4) + "\n"))
        throw std::runtime_error("can't write " + file.string());
}

void Serve(const std::string& player) {
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGINT, SIGTERM}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr); // also on the server's threads

    const fs::path offered = fs::canonical("/proc/self/exe").parent_path() / "offered";
    WebServer server(SERVER_PORT);
    for (const fs::directory_entry& entry : fs::directory_iterator(offered))
        if (entry.is_regular_file()) Offer(server, entry.path());
    TellPlayer(player, offered / "SongData");
    std::cout << "New songs are offered to ./play --data " << player << "\nCtrl+C ends it." << std::endl;
    int ended;
    sigwait(&ends, &ended);
}

}

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "serve FOLDER\n";
        return 2;
    }
    try {
        Serve(arguments[1]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
