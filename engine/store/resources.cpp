#include "engine/store/resources.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include "engine/store/read_ahead.h"
#include <algorithm>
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

class FolderOnDisk : public AssetFolder {
public:
    explicit FolderOnDisk(std::filesystem::path folder) : files(std::move(folder)) {}

    bool Has(const std::string& file) const override { return files.Has(file); }
    AssetFile Open(const std::string& file) const override { return AssetFile(*files.Find(file)); }
    std::vector<std::string> List(std::string_view folder) const override { return files.List(folder); }

private:
    Files files;
};

// Reads a data asset. Its JSON can name a type that derives from `type`; `type` is then changed to the named one.
AssetPtr ReadData(const Json& json, const std::string& path, const Type*& type, bool isStrict) {
    const Type* named = FindType(json.is_object() ? json.value("type", std::string(type->name)) : "");
    if (!named || !named->make || !named->Is(*type))
        throw std::runtime_error("its type isn't a " + std::string(type->name));
    type = named;

    AssetPtr asset(static_cast<Asset*>(type->make()));
    JsonContext context;
    context.place = path;
    context.asset = [&](const std::string& other, const Type& otherWanted) {
        return The<Resources>().FindOrStandIn(other, otherWanted, path);
    };
    const auto faults = ReadTree(json, *type, BeginOf(*asset), context, isStrict);
    for (const std::string& fault : faults) LogError("{}{}", path, fault);
    return asset;
}

}

std::string AssetFile::Read() const { return bytes ? *bytes : ReadFile(place); }

std::shared_ptr<const Json> AssetFile::Tree() const {
    if (!tree) tree = std::make_shared<const Json>(ParseJson(Read()));
    return tree;
}

std::shared_ptr<const std::filesystem::path> AssetFile::OnDisk() const {
    if (!bytes) return std::make_shared<std::filesystem::path>(place);
    struct Aside {
        TemporaryFolder folder;
        std::filesystem::path file;
    };
    const auto aside = std::make_shared<Aside>();
    const std::string name = "item" + Ending();
    if (!Files(aside->folder).Write(name, *bytes)) throw std::runtime_error("it can't be unpacked");
    aside->file = aside->folder / name;
    return {aside, &aside->file};
}

void RegisterReader(const Type& type, AssetReader reader) { Readers()[&type] = std::move(reader); }
void RegisterStandIn(const Type& type, AssetPtr (*standIn)()) { StandIns()[&type] = standIn; }

AssetReader::Read ReaderOf(const std::string& ending) {
    AssetReader::Read only = nullptr;
    for (const auto& [type, reader] : Readers()) {
        if (std::ranges::find(reader.endings, ending) == reader.endings.end()) continue;
        if (only) return nullptr;
        only = reader.read;
    }
    return only;
}

Resources::Resources(std::vector<std::filesystem::path> paths) {
    for (auto& path : paths) folders.push_back(std::make_unique<FolderOnDisk>(std::move(path)));
}

Resources::Resources(std::unique_ptr<AssetFolder> first, Resources* fallback) : fallback(fallback) {
    folders.push_back(std::move(first));
}

AssetPtr Resources::Find(const std::string& path, const Type& wanted) {
    const AssetPtr found = FindWithoutFallback(path, wanted);
    return found || !fallback ? found : fallback->Find(path, wanted);
}

AssetPtr Resources::FindWithoutFallback(const std::string& path, const Type& wanted) {
    for (auto at = known.lower_bound({path, nullptr}); at != known.end() && at->first.first == path; ++at) {
        const Type* type = at->first.second;
        if (type == &wanted || (at->second && type->Is(wanted))) return at->second;
    }
    static const std::vector<std::string> dataEndings{".json"};
    const auto reader = Readers().find(&wanted);
    const bool isData = reader == Readers().end();
    const auto& endings = isData ? dataEndings : reader->second.endings;
    for (const auto& folder : folders)
        for (const std::string& ending : endings) {
            if (!folder->Has(path + ending)) continue;
            const Provide<Resources> here(*this); // other assets that this one refers to are looked up here, too
            AssetPtr asset;
            const Type* type = &wanted;
            known[{path, type}] = nullptr; // an asset that refers to itself finds null
            try {
                asset = isData ? ReadData(*Open(*folder, path + ending).Tree(), path, type, !fallback)
                               : Read(*folder, path + ending, reader->second.read)(path);
                asset->name = path;
            } catch (const std::exception& error) {
                LogError("{}{}: {}", path, ending, error.what());
            }
            known.erase({path, &wanted});
            return known[{path, type}] = asset;
        }
    return nullptr;
}

// Takes the file from a ReadAhead, or reads it now.
AssetFile Resources::Open(AssetFolder& folder, const std::string& file) {
    for (ReadAhead* each : ahead)
        if (auto ready = each->TakeFile(file)) return *std::move(ready);
    return folder.Open(file);
}

AssetMaker Resources::Read(AssetFolder& folder, const std::string& file, AssetReader::Read read) {
    for (ReadAhead* each : ahead) {
        if (auto ready = each->TakeMaker(file)) return ready;
        if (const auto ready = each->TakeFile(file)) return read(*ready);
    }
    return folder.Read(file, read);
}

AssetPtr Resources::FindOrStandIn(const std::string& path, const Type& wanted, const std::string& who) {
    if (AssetPtr found = Find(path, wanted)) return found;
    const auto standIn = StandIns().find(&wanted);
    if (standIn == StandIns().end()) return nullptr;
    LogError("{}: there is no {} {}", who, wanted.name, path);
    return standIn->second();
}

std::shared_ptr<const std::filesystem::path> Resources::FindFile(const std::string& path) const {
    for (const auto& folder : folders)
        if (folder->Has(path)) return folder->Open(path).OnDisk();
    return nullptr;
}

std::vector<std::string> Resources::List(std::string_view path) const {
    std::set<std::string> names;
    for (const auto& folder : folders)
        for (const std::string& name : folder->List(path))
            names.insert(std::string(path) + "/" + name.substr(0, name.rfind('.')));
    for (const auto& [entry, asset] : known) // includes assets that have no file
        if (asset && std::string_view(entry.first).substr(0, entry.first.rfind('/')) == path) names.insert(entry.first);
    return {names.begin(), names.end()};
}

void Resources::ForgetUnused() {
    while (std::erase_if(known, [](const auto& entry) { return entry.second.use_count() <= 1; }) > 0) {
        // repeats, because the freed assets may have been the last ones to refer to others
    }
}

}
