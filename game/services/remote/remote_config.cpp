#include "game/services/remote/remote_config.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "engine/scene/scenes.h"
#include "engine/store/settings.h"
#include "game/core/game_config.h"
#include "game/services/remote/tester_switches.h"
#include <limits>

namespace turnsong {

REGISTER(RemoteConfig)

namespace {

constexpr std::size_t LONGEST_KEY = 12;
constexpr const char* MULTI_CONFIG = "MULTI_CONFIG";

// Keys of JSON objects that map device models to their own latency in milliseconds.
constexpr const char* LATENCY_BY_DEVICE = "ADJLATIMED";
constexpr const char* BLUETOOTH_LATENCY_BY_DEVICE = "ADJLABTIMED";

Json ReadObject(const std::string& text) {
    if (text.find('{') == text.npos) return Json::object();
    Json json = Json::parse(text, nullptr, false);
    if (json.is_object()) return json;
    LogError("A remote value is no object: {}", text);
    return Json::object();
}

// Returns the text that the remote configuration delivers, and saves it in the settings. If nothing has been delivered
// yet, or a tester has switched remote values off, returns the saved text.
std::string DeliveredOrKept(const std::string& key, const std::string& otherwise) {
    const std::string kept = The<Settings>().GetText(key, otherwise);
    if (!The<Analytics>().IsReady() || !TesterSwitches::UsesRemoteValues()) return kept;
    const bool outlivesDelivery = GameConfig::LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY > 0;
    const std::string text = The<Analytics>().Value(key).value_or(outlivesDelivery ? kept : otherwise);
    The<Settings>().SetText(key, text);
    return text;
}

const Json& Overrides() {
    static std::string text;
    static Json overrides = Json::object();
    const std::string now = DeliveredOrKept(MULTI_CONFIG, "");
    if (now != text) overrides = ReadObject(text = now);
    return overrides;
}

std::string TextOf(const Json& value) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
    if (value.is_number_float()) return ShowNumber(value.get<double>()); // 3.0 becomes "3"
    return value.is_number() ? value.dump() : "";
}

std::optional<float> ReadSingle(std::string_view text) {
    const auto value = ReadNumber(text);
    if (!value || std::abs(*value) > std::numeric_limits<float>::max()) return {};
    return float(*value);
}

}

std::string RemoteConfig::GetRemoteString(const std::string& key, const std::string& otherwise) {
    if (key.size() > LONGEST_KEY) LogError("ERROR : KEY IS NOT ALLOW THAN 12");
    const std::string text = DeliveredOrKept(key, otherwise);
    if (key == MULTI_CONFIG) return text;
    const Json& overrides = Overrides();
    const auto found = overrides.find(key);
    return found == overrides.end() ? text : TextOf(*found);
}

int RemoteConfig::GetRemoteInt(const std::string& key, int otherwise) {
    const auto value = ReadInteger(GetRemoteString(key));
    return value && *value == int(*value) ? int(*value) : otherwise;
}

float RemoteConfig::GetRemoteFloat(const std::string& key, float otherwise) {
    const auto value = ReadSingle(GetRemoteString(key));
    if (!value) return otherwise;
    LogInfo("{} = {}", key, *value);
    return *value;
}

namespace {
struct NamedColor {
    Color value;
    FIELDS(NamedColor, NoBase, value)
};
REGISTER(NamedColor)
}

Color RemoteConfig::GetRemoteColor(const std::string& key, Color otherwise) {
    NamedColor color;
    const Json json{{"value", GetRemoteString(key)}};
    return ReadTree(json, TypeOf<NamedColor>(), &color).empty() ? color.value : otherwise;
}

// ---- filling GameConfig

namespace {

void Load(const std::string& key, int& field) { field = RemoteConfig::GetRemoteInt(key, field); }
void Load(const std::string& key, float& field) { field = RemoteConfig::GetRemoteFloat(key, field); }
void Load(const std::string& key, std::string& field) { field = RemoteConfig::GetRemoteString(key, field); }
void Load(const std::string& key, Color& field) { field = RemoteConfig::GetRemoteColor(key, field); }

// Reads a list like "1.5,2,3". Leaves the field unchanged if any part isn't a number.
void Load(const std::string& key, std::vector<float>& field) {
    const std::string text = RemoteConfig::GetRemoteString(key);
    if (text.empty()) return;
    std::vector<float> numbers;
    for (std::string_view part : Split(text, ",")) {
        const auto number = ReadSingle(part);
        if (!number) return LogError("{} is no list of numbers: {}", key, text);
        numbers.push_back(*number);
    }
    field = numbers;
}

void LoadForDevice(const std::string& key, float& latency) {
    const std::string text = RemoteConfig::GetRemoteString(key);
    if (!text.starts_with('{')) return;
    const Json byModel = ReadObject(text);
    const auto found = byModel.find(The<Device>().model);
    if (found != byModel.end()) latency = ReadSingle(TextOf(*found)).value_or(0);
}

}

void RemoteConfig::LoadNewConfig() {
    for (const GameConfig::Field& field : GameConfig::Fields()) {
        if (field.remoteKey.empty()) continue;
        std::visit(
            [&](auto* value) {
                if constexpr (requires { Load("", *value); }) Load(std::string(field.remoteKey), *value);
            },
            field.value);
    }
    LoadForDevice(LATENCY_BY_DEVICE, GameConfig::DEFAULT_LATENCY_TIME);
    LoadForDevice(BLUETOOTH_LATENCY_BY_DEVICE, GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME);
    if (!TesterSwitches::FetchesSongs()) GameConfig::ENABLE_TO_LOAD_SONG_DATA = 0;
    if (!TesterSwitches::DownloadsCosmetics()) GameConfig::CHARACTER_CLOUD_URL.clear();
    if (const std::string address = TesterSwitches::CatalogueAddress(); !address.empty())
        GameConfig::SONG_DATA_URL = address;
}

void RemoteConfig::Wake() {
    if (ins) return object->Destroy();
    TheOne::Wake();
    The<Scenes>().Keep(*object);
    LoadNewConfig();
    onRemoteConfigLoad.Invoke();
}

void RemoteConfig::Step() {
    if (isLoad || !The<Analytics>().IsReady()) return;
    isLoad = true;
    LoadNewConfig();
    onRemoteConfigLoad.Invoke();
}

}
