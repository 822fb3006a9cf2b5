#include "game/services/cloud/cloud_service.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/store/files.h"

namespace turnsong {

std::string CloudService::Setting(const std::string& name, const std::string& key) {
    if (!The<Files>().Has("services.json")) return "";
    try {
        return Json::parse(The<Files>().Read("services.json").value_or("")).value(name, Json::object()).value(key, "");
    } catch (const Json::exception&) {
        LogError("services.json can't be read"); // the exception's text could quote the tokens in it
        return "";
    }
}

}
