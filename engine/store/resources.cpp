#include "engine/store/resources.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include <set>

namespace engine {

namespace {

std::map<const Type*, AssetReader>& Readers() {
    static std::map<const Type*, AssetReader> readers;
    return readers;
}

std::map<const Type*, AssetPtr (*)()>& StandIns() {
    static std::map<const Type*, AssetPtr (*)()> standIns;
    return standIns;
}

// A data asset: JSON that names its type, which may be any that derives from the wanted one. Tells which it is.
AssetPtr ReadData(const std::filesystem::path& file, const std::string& path, const Type*& type) {
    const Json json = Json::parse(ReadFile(file));
    const Type* named = FindType(json.is_object() ? json.value("type", std::string(type->name)) : "");
    if (!named || !named->make || !named->Is(*type))
        throw std::runtime_error("its type isn't a " + std::string(type->name));
    type = named;

    AssetPtr asset(static_cast<Asset*>(type->make()));
    Names names;
    names.asset = [&](const std::string& other, const Type& otherWanted) {
        return The<Resources>().FindOrStandIn(other, otherWanted, path);
    };
    const auto faults = ReadTree(json, *type, BeginOf(*asset), names, true);
    for (const std::string& fault : faults) LogError("{}{}", path, fault);
    asset->name = path;
    return asset;
}

}

void KnowReader(const Type& type, AssetReader reader) { Readers()[&type] = std::move(reader); }
void KnowStandIn(const Type& type, AssetPtr (*standIn)()) { StandIns()[&type] = standIn; }

Resources::Resources(std::vector<std::filesystem::path> paths) {
    for (auto& path : paths) folders.emplace_back(std::move(path));
}

AssetPtr Resources::Find(const std::string& path, const Type& wanted) {
    for (auto at = known.lower_bound({path, nullptr}); at != known.end() && at->first.first == path; ++at) {
        const Type* type = at->first.second;
        if (type == &wanted || (at->second && type->Is(wanted))) return at->second;
    }
    static const std::vector<std::string> dataEndings{".json"};
    const auto reader = Readers().find(&wanted);
    const bool isData = reader == Readers().end();
    const auto& endings = isData ? dataEndings : reader->second.endings;
    for (const Files& folder : folders)
        for (const std::string& ending : endings) {
            if (!folder.Has(path + ending)) continue;
            AssetPtr asset;
            const Type* type = &wanted;
            try {
                const auto file = *folder.Find(path + ending);
                asset = isData ? ReadData(file, path, type) : reader->second.read(file, path);
            } catch (const std::exception& error) {
                LogError("{}{}: {}", path, ending, error.what());
            }
            return known[{path, type}] = asset;
        }
    return nullptr;
}

AssetPtr Resources::FindOrStandIn(const std::string& path, const Type& wanted, const std::string& who) {
    if (AssetPtr found = Find(path, wanted)) return found;
    const auto standIn = StandIns().find(&wanted);
    if (standIn == StandIns().end()) return nullptr;
    LogError("{}: there is no {} {}", who, wanted.name, path);
    return standIn->second();
}

std::vector<std::string> Resources::List(std::string_view path) const {
    std::set<std::string> names;
    for (const Files& folder : folders)
        for (const std::string& name : folder.List(path))
            names.insert(std::string(path) + "/" + name.substr(0, name.rfind('.')));
    return {names.begin(), names.end()};
}

void Resources::ForgetUnused() {
    std::erase_if(known, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

}
