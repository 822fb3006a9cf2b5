#include "engine/base/json.h"
#include "engine/base/json_tree.h"
#include "engine/base/text.h"
#include <algorithm>
#include <charconv>
#include <limits>

namespace engine {

constexpr int MAX_LEVELS = 500; // how deep lists and records can be nested

namespace {

class Reading : public Visitor {
public:
    Reading(const Json& json, const JsonContext& context, bool isStrict)
        : at(&json), context(context), isStrict(isStrict) {}

    std::vector<std::string> faults;

    void Visit(bool& value) override { Take(value, at->is_boolean(), "boolean"); }
    void Visit(int& value) override { TakeNumber(value); }
    void Visit(std::int64_t& value) override { TakeNumber(value); }
    void Visit(float& value) override { Take(value, at->is_number(), "number"); }
    void Visit(double& value) override { Take(value, at->is_number(), "number"); }
    void Visit(std::string& value) override { Take(value, at->is_string(), "text"); }

    void Visit(int& value, std::span<const std::string_view> known) override {
        if (!at->is_string()) return Visit(value);
        const auto found = std::ranges::find(known, at->get_ref<const std::string&>());
        if (found != known.end()) {
            value = int(found - known.begin());
            return;
        }
        std::string names;
        for (const std::string_view name : known) names += " " + std::string(name);
        Fault("is none of" + names);
    }

    void Visit(Color& value) override {
        if (at->is_string()) {
            if (auto color = ReadColor(at->get_ref<const std::string&>())) value = *color;
            else Fault("is no colour");
            return;
        }
        float parts[] = {value.r, value.g, value.b, value.a};
        Visit(std::span<float>(parts));
        value = {parts[0], parts[1], parts[2], parts[3]};
    }

    void Visit(std::span<float> vector) override {
        if (!at->is_array() || at->size() > vector.size())
            return Fault("is no list of " + std::to_string(vector.size()) + " numbers");
        for (std::size_t i = 0; i < at->size(); ++i) {
            if ((*at)[i].is_number()) vector[i] = (*at)[i].get<float>();
            else Fault("has something that is no number");
        }
    }

    void Visit(Link& value, bool (*fits)(Thing&)) override {
        value = {};
        if (at->is_null()) return;
        if (!at->is_string() || !context.link) return Fault("is no name of an object");
        const std::string name = at->get<std::string>();
        if (const Thing* thing = context.link(name, fits)) value.thingId = thing->thingId;
        else if (context.link(name, [](Thing&) { return true; })) Fault('"' + name + "\" has no component that fits");
        else Fault("there is no \"" + name + "\", or more than one");
    }

    void Visit(AssetPtr& value, const Type& wanted, bool (*fits)(Asset&)) override {
        value = nullptr;
        if (at->is_null()) return;
        if (at->is_object()) value = MakeAsset(wanted);
        else if (at->is_string() && context.asset) value = context.asset(at->get<std::string>(), wanted);
        if (value && fits(*value)) return;
        if (at->is_string() && !value) Fault("there is no " + std::string(wanted.name) + " " + at->get<std::string>());
        else Fault("is no asset that fits");
        value = nullptr;
    }

    // Strings, numbers and booleans are written as they are, a link as {"to": "path"}, and an asset with its type:
    // {"Sound": "path"}.
    void Visit(Argument& value) override {
        if (at->is_null()) value = {};
        else if (at->is_boolean()) value = at->get<bool>();
        else if (at->is_number_integer()) value = at->get<int>();
        else if (at->is_number()) value = at->get<float>();
        else if (at->is_string()) value = at->get<std::string>();
        else if (at->is_object() && at->size() == 1 && at->contains("to"))
            value = ReadInside<Link>("to", [&](Link& link) { Visit(link, [](Thing&) { return true; }); });
        else if (const Type* type = at->is_object() && at->size() == 1 ? FindType(at->begin().key()) : nullptr;
                 type && type->Is(TypeOf<Asset>()))
            value = ReadInside<AssetPtr>(at->begin().key().c_str(),
                                         [&](AssetPtr& asset) { Visit(asset, *type, [](Asset&) { return true; }); });
        else Fault("is no argument");
    }

    void Visit(const Type& type, void* record) override {
        if (at->is_array() && type.fields.size() == 1) { // a list can stand for a record with a single field
            type.fields[0].kind->visit(*this, type.fields[0].In(record));
            return;
        }
        if (!at->is_object()) return Fault("is no record");
        const Json& here = *at;
        const std::string herePath = path;
        for (const auto& [key, value] : here.items()) {
            const Field* field = type.FindField(key);
            path = herePath + '/' + key;
            at = &value;
            if (value.is_null() && !isStrict) continue; // a server sends null if it has no value
            if (field) field->kind->visit(*this, field->In(record));
            else if (isStrict && key != "type") Fault("is no field of " + std::string(type.name));
        }
        at = &here;
        path = herePath;
        const std::string fault = context.fault ? context.fault(type, record) : "";
        if (!fault.empty()) Fault(fault);
    }

    std::size_t Begin(std::size_t) override {
        lists.push_back({at, path});
        if (at->is_array()) return at->size();
        Fault("is no list");
        return 0;
    }
    void Item(std::size_t index) override {
        at = &(*lists.back().json)[index];
        path = lists.back().path + '/' + std::to_string(index);
    }
    void End() override {
        at = lists.back().json;
        path = lists.back().path;
        lists.pop_back();
    }

private:
    struct List {
        const Json* json;
        std::string path;
    };

    void Fault(const std::string& what) {
        const bool isLeftOut = at->is_null() && !isStrict && !path.empty();
        if (!isLeftOut) faults.push_back((path.empty() ? "/" : path) + ": " + what);
    }

    template<class T> void Take(T& value, bool fits, const char* what) {
        if (fits) value = at->get<T>();
        else Fault(std::string("is no ") + what);
    }
    template<class T> void TakeNumber(T& value) {
        if (!at->is_number()) return Fault("is no number");
        const double number = at->get<double>(), end = -double(std::numeric_limits<T>::min());
        const bool fits =
            at->is_number_unsigned() ? std::in_range<T>(at->get<std::uint64_t>()) : number >= -end && number < end;
        if (!fits) return Fault("is too large");
        value = at->is_number_float() ? T(number) : at->get<T>();
    }

    template<class T, class Read> T ReadInside(const char* key, Read read) {
        const Json* here = at;
        at = &(*here)[key];
        T value;
        read(value);
        at = here;
        return value;
    }

    // Reads an asset that is defined inside another file. Its type is `wanted`, unless "type" names another one.
    AssetPtr MakeAsset(const Type& wanted) {
        const auto named = at->find("type");
        const Type* type = named == at->end()   ? &wanted
                           : named->is_string() ? FindType(named->get<std::string>())
                                                : nullptr;
        if (!type || !type->make || !type->Is(TypeOf<Asset>())) {
            const bool isNamed = named != at->end() && named->is_string();
            Fault(isNamed ? "there is no type " + named->get<std::string>() : "has no known type");
            return nullptr;
        }
        if (type->fields.size() == TypeOf<Asset>().fields.size()) { // pictures, sounds and templates add no fields
            Fault("a " + std::string(type->name) + " lies in a file of its own, which is named here");
            return nullptr;
        }
        AssetPtr asset(static_cast<Asset*>(type->make()));
        Visit(*type, BeginOf(*asset));
        if (asset->name.empty()) asset->name = context.place + path; // for log messages
        return asset;
    }

    const Json* at;
    const JsonContext& context;
    bool isStrict;
    std::string path;
    std::vector<List> lists;
};

class Writing : public Visitor {
public:
    explicit Writing(Json& json) : at(&json) {}

    void Visit(bool& value) override { *at = value; }
    void Visit(int& value) override { *at = value; }
    void Visit(std::int64_t& value) override { *at = value; }
    void Visit(float& value) override { *at = Exact(value); }
    void Visit(double& value) override { *at = value; }
    void Visit(std::string& value) override { *at = value; }
    void Visit(int& value, std::span<const std::string_view>) override { *at = value; } // enums: servers expect numbers
    void Visit(Color& value) override {
        float parts[] = {value.r, value.g, value.b, value.a};
        Visit(std::span<float>(parts));
    }
    void Visit(std::span<float> vector) override {
        *at = Json::array();
        for (float part : vector) at->push_back(Exact(part));
    }
    void Visit(Link&, bool (*)(Thing&)) override { *at = nullptr; }
    void Visit(AssetPtr& value, const Type&, bool (*)(Asset&)) override { *at = value ? Json(value->name) : Json(); }
    void Visit(Argument& value) override {
        std::visit(
            [&](const auto& v) {
                if constexpr (requires { *at = v; }) *at = v;
                else *at = nullptr;
            },
            value);
    }
    void Visit(const Type& type, void* record) override {
        Json* here = at;
        *here = Json::object();
        for (const Field& field : type.fields) {
            at = &(*here)[field.name];
            field.kind->visit(*this, field.In(record));
        }
        at = here;
    }
    std::size_t Begin(std::size_t size) override {
        *at = Json::array();
        at->get_ref<Json::array_t&>().resize(size);
        lists.push_back(at);
        return size;
    }
    void Item(std::size_t index) override { at = &(*lists.back())[index]; }
    void End() override {
        at = lists.back();
        lists.pop_back();
    }

private:
    // Converts to the double that prints like the float: 0.1f gives 0.1, not 0.10000000149.
    static double Exact(float value) { return ReadNumber(ShowNumber(value)).value_or(0); }

    Json* at;
    std::vector<Json*> lists;
};

}

Json ParseJson(std::string_view text) {
    int levels = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '"') isQuoted = !isQuoted;
        else if (isQuoted) i += c == '\\';
        else if (c == ']' || c == '}') --levels;
        else if ((c == '[' || c == '{') && ++levels > MAX_LEVELS) throw std::runtime_error("it is nested too deep");
    }
    return Json::parse(text);
}

std::vector<std::string> ReadTree(const Json& json, const Type& type, void* record, const JsonContext& context,
                                  bool isStrict) {
    Reading reading(json, context, isStrict);
    reading.Visit(type, record);
    return reading.faults;
}

std::vector<std::string> ReadJson(std::string_view text, const Type& type, void* record, const JsonContext& context,
                                  bool isStrict) {
    try {
        return ReadTree(ParseJson(text), type, record, context, isStrict);
    } catch (const std::exception& error) { // not just parse_error: a number that is too large throws another type
        return {std::string("/: is no JSON: ") + error.what()};
    }
}

std::string WriteJson(const Type& type, const void* record, bool isIndented) {
    Json json;
    Writing(json).Visit(type, const_cast<void*>(record));
    return json.dump(isIndented ? 4 : -1, ' ', false, Json::error_handler_t::replace);
}

}
