#include "engine/base/record.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include <algorithm>
#include <map>

namespace engine {

REGISTER(Asset)

void Describing::AddField(Type& type, const char*& names, std::ptrdiff_t offset, const Kind* kind) {
    while (*names == ' ' || *names == ',') ++names;
    const char* begin = names;
    while (*names && *names != ',' && *names != ' ') ++names;
    type.fields.push_back({{begin, names}, std::size_t(offset), kind});
}

void Describing::AddOperation(Type& type, const Operation& operation) {
    std::erase_if(type.operations, [&](const Operation& o) { return o.name == operation.name; });
    type.operations.push_back(operation);
}

void Describing::Inherit(Type& type, const Type& base) {
    type.base = &base;
    type.operations = base.operations;
}

std::string Operation::Fault(const Argument& argument) const {
    const std::string type = wanted(argument);
    if (type.empty()) return "";
    const auto show = [](const auto& value) -> std::string {
        using T = std::decay_t<decltype(value)>;
        if constexpr (std::is_arithmetic_v<T>) return Format("{}", value);
        else if constexpr (std::is_same_v<T, std::string>) return '"' + value + '"';
        else if constexpr (std::is_same_v<T, Link>) return value ? R"({"to": ...})" : "";
        else if constexpr (std::is_same_v<T, AssetPtr>) return value ? value->name : "";
        else return "";
    };
    const std::string value = std::visit(show, argument);
    if (value.empty()) return ""; // every operation can be called without an argument, or with null
    return Format("the argument {} of {} is no {}", value, name, type);
}

const Operation* Type::FindOperation(std::string_view wanted) const {
    const auto found = std::ranges::find(operations, wanted, &Operation::name);
    return found == operations.end() ? nullptr : &*found;
}

const Field* Type::FindField(std::string_view wanted) const {
    const auto found = std::ranges::find(fields, wanted, &Field::name);
    return found == fields.end() ? nullptr : &*found;
}

std::vector<const Type*> Type::Needs() const {
    std::vector<const Type*> all = base ? base->Needs() : std::vector<const Type*>();
    if (!needs || (base && needs == base->needs)) return all;
    const auto own = needs();
    all.insert(all.end(), own.begin(), own.end());
    return all;
}

bool Type::Is(const Type& other) const { return this == &other || (base && base->Is(other)); }

namespace {
std::map<std::string_view, const Type*>& Types() {
    static std::map<std::string_view, const Type*> types;
    return types;
}
}

void RegisterType(const Type& type) { Types().emplace(type.name, &type); }

const Type* FindType(std::string_view name) {
    const auto found = Types().find(name);
    return found == Types().end() ? nullptr : found->second;
}

std::vector<const Type*> AllTypes() {
    std::vector<const Type*> all;
    for (const auto& [name, type] : Types()) all.push_back(type);
    return all;
}

}
