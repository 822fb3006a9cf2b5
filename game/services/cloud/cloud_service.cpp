#include "game/services/cloud/cloud_service.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/store/files.h"

namespace turnsong {

CloudService CloudService::Find(const std::string& name) {
    const auto text = The<Files>().Read("services.json");
    if (!text) return {};
    try {
        const Json all = Json::parse(*text);
        if (!all.contains(name)) return {};
        const Json& service = all.at(name);
        return {service.at("address"), service.value("cloudToken", "")};
    } catch (const Json::exception&) {
        LogError("services.json can't be read"); // without what it holds
        return {};
    }
}

}
