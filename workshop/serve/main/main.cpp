// A local stand-in for the game's servers:
//
//     serve FOLDER...    serves the players whose data is in these folders, until it is stopped

#include "engine/store/files.h"
#include "workshop/pack/server.h"
#include "workshop/serve/home_server.h"
#include <csignal>
#include <iostream>
#include <system_error>

namespace fs = std::filesystem;
using namespace turnsong;

namespace {

constexpr float BYTES_A_SECOND = 1 << 20; // as slow as on a phone, so that the progress of downloads can be seen

void Offer(WebServer& server, const fs::path& file) {
    server.Serve("/" + file.filename().string(), [file](const WebServer::Request& request) {
        std::cout << "  " << request.path << std::endl;
        const std::string bytes = ReadFile(file);
        return WebServer::Reply{.body = bytes, .length = float(bytes.size()) / BYTES_A_SECOND};
    });
}

// The file of the server's database, next to the default data folder of ./play.
fs::path OwnFile() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    const fs::path folder = data && *data ? fs::path(data) : fs::path(home ? home : ".") / ".local/share";
    return folder / "turnsong/serve.db";
}

void Serve(const std::vector<std::string>& players) {
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGINT, SIGTERM}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr); // the server's threads inherit this, so only sigwait gets signals

    const fs::path offered = fs::canonical("/proc/self/exe").parent_path() / "offered";
    HomeServer server(OwnFile(), SERVER_PORT);
    server.web.keepsRequests = false;
    server.offered = offered;
    for (const fs::directory_entry& entry : fs::directory_iterator(offered))
        if (entry.is_regular_file()) Offer(server.web, entry.path());
    // A changed list gets another address, so that the game downloads it at its next start, and not some hours later.
    const auto addressOf = [&](const std::string& name) {
        const std::size_t version = std::hash<std::string>()(ReadFile(offered / name));
        return SERVER + ("/" + name + "?" + std::to_string(version));
    };
    server.remoteValues["SONGDTURL"] = addressOf("SongData");
    server.remoteValues["SONGDTAURL"] = addressOf("adverts");
    server.remoteValues["CHACU"] = addressOf("singers");
    for (const std::string& player : players) {
        server.ConfigurePlayer(player);
        std::cout << "New songs and boards are there for ./play --data " << player << "\n";
    }
    std::cout << "Ctrl+C ends it." << std::endl;
    int ended;
    sigwait(&ends, &ended);
}

}

int main(int count, char** arguments) {
    if (count < 2) {
        std::cerr << "serve FOLDER...\n";
        return 2;
    }
    try {
        Serve({arguments + 1, arguments + count});
        return 0;
    } catch (const std::system_error& error) {
        const bool isTaken = error.code() == std::errc::address_in_use;
        std::cerr << (isTaken ? "Another ./serve is running." : error.what()) << "\n";
        return 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
