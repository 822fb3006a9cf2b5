#include "game/services/cloud/application_client.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(ApplicationClient)

static std::map<std::type_index, ApplicationClient::Make>& Makers() {
    static std::map<std::type_index, ApplicationClient::Make> makers;
    return makers;
}

bool ApplicationClient::Register(std::type_index client, Make make) { return Makers().emplace(client, make).second; }

void* ApplicationClient::Find(std::type_index client, const std::string& name) {
    std::shared_ptr<void>& found = clients[client];
    if (found) return found.get();
    const auto maker = Makers().find(client);
    if (maker == Makers().end()) throw Missing("nobody makes a " + name);
    return (found = maker->second(*this)).get();
}

}
