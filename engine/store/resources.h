#pragma once
#include "engine/base/asset.h"
#include "engine/base/register.h"
#include "engine/store/files.h"
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

namespace engine {

class AssetFile;
class AssetFolder;
class ReadAhead;

// Creates an asset on the main thread. The path is for messages.
using AssetMaker = std::function<AssetPtr(const std::string& path)>;

// The assets of the game, found by type and path without extension: Find<Picture>("art/mic"). Each one is read once and
// shared. If several folders contain the same path, the first folder wins.
class Resources {
public:
    explicit Resources(std::vector<std::filesystem::path> folders);
    Resources(std::unique_ptr<AssetFolder> first, Resources* fallback); // searches `fallback` for what `first` lacks

    // Returns null if there is no such asset, or if its file can't be read, which is logged.
    template<class T> std::shared_ptr<T> Find(const std::string& path) {
        return std::dynamic_pointer_cast<T>(Find(path, TypeOf<T>()));
    }
    AssetPtr Find(const std::string& path, const Type& wanted);
    AssetPtr FindWithoutFallback(const std::string& path, const Type& wanted);
    // For an asset that the file `who` needs. If it is missing and its type has a placeholder, logs that and returns
    // the placeholder.
    AssetPtr FindOrStandIn(const std::string& path, const Type& wanted, const std::string& who);

    // Adds an asset that code or a test has made. It has priority over files.
    template<class T> void Add(const std::string& path, std::shared_ptr<T> asset) {
        added.push_back(asset);
        known[{path, &TypeOf<T>()}] = std::move(asset);
    }
    // The path has an extension here. Null if there is no such file.
    std::shared_ptr<const std::filesystem::path> FindFile(const std::string& path) const;
    std::vector<std::string> List(std::string_view folder) const; // paths without extensions, sorted
    void ForgetUnused();                                          // frees assets that nothing else refers to

private:
    friend class ReadAhead;
    AssetFile Open(AssetFolder&, const std::string& file);
    AssetMaker Read(AssetFolder&, const std::string& file, AssetMaker (*read)(const AssetFile&));

    std::vector<std::unique_ptr<AssetFolder>> folders;
    std::vector<ReadAhead*> ahead;
    Resources* fallback = nullptr;
    std::map<std::pair<std::string, const Type*>, AssetPtr> known; // null if it can't be read
    std::vector<AssetPtr> added; // from Add; held here so that ForgetUnused keeps them
};

// A file that an asset is read from: a file in a folder, or an item of an archive.
class AssetFile {
public:
    explicit AssetFile(std::filesystem::path onDisk) : place(std::move(onDisk)) {}
    AssetFile(std::filesystem::path name, std::string bytes) : place(std::move(name)), bytes(std::move(bytes)) {}

    std::string Ending() const { return place.extension(); }    // ".png"
    std::string Read() const;                                   // whole; throws if it can't be read
    std::shared_ptr<const nlohmann::ordered_json> Tree() const; // its JSON, parsed once; throws if it isn't JSON

    // For libraries that need a file on the disk. An archive's item is written to a temporary one, which is deleted
    // with the last copy of this pointer.
    std::shared_ptr<const std::filesystem::path> OnDisk() const;

private:
    std::filesystem::path place;
    std::optional<std::string> bytes; // empty if the file is on the disk
    mutable std::shared_ptr<const nlohmann::ordered_json> tree;
};

// How assets of a type are read. `read` does what takes long, such as decoding. It may run on a worker thread, so it
// must not touch any Thing. The AssetMaker that it returns then creates the asset. Both throw std::runtime_error if
// something is wrong with the file.
struct AssetReader {
    using Read = AssetMaker (*)(const AssetFile&);

    std::vector<std::string> endings; // tried in order: {".svg", ".png"}
    Read read;
};
void RegisterReader(const Type&, AssetReader);
void RegisterStandIn(const Type&, AssetPtr (*standIn)());
AssetReader::Read ReaderOf(const std::string& ending); // null if it belongs to several types, or to none

// A folder or an archive with files of assets. Names include their extensions here.
class AssetFolder {
public:
    virtual ~AssetFolder() = default;
    virtual bool Has(const std::string& file) const = 0;
    virtual AssetFile Open(const std::string& file) const = 0;
    virtual AssetMaker Read(const std::string& file, AssetReader::Read read) { return read(Open(file)); }
    virtual std::vector<std::string> List(std::string_view folder) const = 0;
};

// Registers how assets of a type are read, in a source file: READER(Picture, ReadPicture, ".svg", ".png")
// Types without a reader are data assets: JSON with the type's name in "type".
#define READER(Class, read, ...)                          \
    [[maybe_unused]] static const bool hasReader##Class = \
        (engine::RegisterReader(engine::TypeOf<Class>(), {{__VA_ARGS__}, read}), true);

// Registers a placeholder for missing assets of a type, in a source file: STAND_IN(Picture, MissingPicture)
#define STAND_IN(Class, make)                              \
    [[maybe_unused]] static const bool hasStandIn##Class = \
        (engine::RegisterStandIn(engine::TypeOf<Class>(), []() -> engine::AssetPtr { return make(); }), true);

}
