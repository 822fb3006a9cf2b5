#include "game/catalogue/song_json.h"
#include "engine/base/text.h"
#include <algorithm>
#include <limits>

namespace turnsong::SongJson {

// ---- structure

Json Parse(std::string_view text) {
    try {
        return ParseJson(text);
    } catch (const std::exception& error) {
        throw ChartError(error.what());
    }
}

const Json& Find(const Json& object, const char* key) {
    const auto found = object.find(key);
    return found == object.end() ? missing : *found;
}

const Json& At(const Json::array_t& list, std::size_t index) { return index < list.size() ? list[index] : missing; }

const Json::array_t& ListIn(const Json& value, const char* what) {
    static const Json::array_t none;
    if (value.is_null()) return none;
    if (!value.is_array()) throw ChartError(Format("{}: a list was expected", what));
    return value.get_ref<const Json::array_t&>();
}

void ExpectObject(const Json& value, const char* what) {
    if (!value.is_object()) throw ChartError(Format("{}: an object was expected", what));
}

// ---- values

double ReadDouble(const Json& value) {
    if (value.is_number()) return value.get<double>();
    return value.is_string() ? ReadNumber(value.get_ref<const std::string&>()).value_or(0) : 0;
}

int ReadInt(const Json& value) {
    using Limits = std::numeric_limits<int>;
    return int(std::clamp<double>(ReadDouble(value), Limits::min(), Limits::max()));
}

float ReadSeconds(const Json& value, double unitsPerSecond) {
    return float(std::clamp<double>(ReadDouble(value) / unitsPerSecond, -NEVER, NEVER));
}

bool ReadBool(const Json& value) {
    if (value.is_boolean()) return value.get<bool>();
    if (!value.is_string()) return !value.empty();
    const std::string text = ToLower(value.get<std::string>());
    return !text.empty() && text != "false";
}

}
