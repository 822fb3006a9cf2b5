#include "game/core/game_config.h"
#include "engine/base/service.h"
#include "engine/device/device.h"

namespace turnsong {

namespace {

std::string ContentUrl(const std::string& path) {
    return GameConfig::CONTENT_SERVER_URL.empty() ? "" : GameConfig::CONTENT_SERVER_URL + path;
}

std::string CollectionUrl(const std::string& collection) {
    return ContentUrl("/" + collection + "/1.0/" + GameConfig::CONTENT_PACKAGE_ID + "/Android/" + collection);
}

Color Shifted(Color c, Vec3 by) { return {c.r + by.x, c.g + by.y, c.b + by.z, 1}; }

}

#define CONFIG(type, key, name, ...) decltype(GameConfig::name) GameConfig::name{__VA_ARGS__};
#include "game/core/game_config_fields.inc"
#undef CONFIG

std::span<const GameConfig::Field> GameConfig::Fields() {
    static const Field fields[] = {
#define CONFIG(type, key, name, ...) {#name, key, &GameConfig::name},
#include "game/core/game_config_fields.inc"
#undef CONFIG
    };
    return fields;
}

std::string_view GameConfig::RemoteKeyOf(const int& wanted) {
    for (const Field& field : Fields())
        if (auto value = std::get_if<int*>(&field.value); value && *value == &wanted) return field.remoteKey;
    return "";
}

void GameConfig::Reset() {
#define CONFIG(type, key, name, ...) name = type{__VA_ARGS__};
#include "game/core/game_config_fields.inc"
#undef CONFIG
}

std::string GameConfig::GAME_URL() {
    return STORE_URL.empty() ? "" : STORE_URL + "/store/apps/details?id=" + The<Device>().packageId;
}

}
