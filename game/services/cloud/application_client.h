#pragma once
#include "game/core/singleton.h"
#include "game/services/cloud/service_client.h"
#include <map>
#include <typeindex>

namespace turnsong {

// Gives access to the clients of all services: ApplicationClient::Get<IAssetClient>().Download(...). A client is
// created on first use. Its requests continue when the scene changes.
class ApplicationClient : public Singleton<ApplicationClient> {
public:
    template<class Client> static Client& Get() {
        return *static_cast<Client*>(Instance().Find(typeid(Client), NameOfClass(typeid(Client))));
    }

    using Make = std::shared_ptr<void> (*)(Component& host);
    static bool Register(std::type_index, Make);

private:
    void* Find(std::type_index, const std::string& name);

    std::map<std::type_index, std::shared_ptr<void>> clients;

    FIELDS(ApplicationClient, Component)
};

// Registers a client under its interface, in the client's source file: SERVICE_CLIENT(IBackupClient, BackupClient)
#define SERVICE_CLIENT(Interface, Client)                                                                               \
    [[maybe_unused]] static const bool isKnown##Client =                                                                \
        turnsong::ApplicationClient::Register(typeid(Interface), [](engine::Component& host) -> std::shared_ptr<void> { \
            return std::static_pointer_cast<Interface>(std::make_shared<Client>(host));                                 \
        });

}
