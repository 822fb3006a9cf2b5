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

// Makes an asset, whose path it is given for messages, on the game's thread.
using AssetMaker = std::function<AssetPtr(const std::string& path)>;

// What ships with the game, found by path without an ending and by type: Find<Picture>("art/mic"). Each one is read
// once and shared. Several folders can be given: the first that has a path wins.
class Resources {
public:
    explicit Resources(std::vector<std::filesystem::path> folders);
    Resources(std::unique_ptr<AssetFolder> first, Resources* behind); // what isn't in the first is looked for behind it

    // None if there is none; a file that is there but can't be read is logged.
    template<class T> std::shared_ptr<T> Find(const std::string& path) {
        return std::dynamic_pointer_cast<T>(Find(path, TypeOf<T>()));
    }
    AssetPtr Find(const std::string& path, const Type& wanted);
    AssetPtr FindHere(const std::string& path, const Type& wanted); // not behind it
    // For a file that names it: a type's stand-in takes the place of one that isn't there, and the log says who wants it.
    AssetPtr FindOrStandIn(const std::string& path, const Type& wanted, const std::string& who);

    // Made by code or a test; wins over files.
    template<class T> void Add(const std::string& path, std::shared_ptr<T> asset) {
        added.push_back(asset);
        known[{path, &TypeOf<T>()}] = std::move(asset);
    }
    std::shared_ptr<const std::filesystem::path> FindFile(const std::string& path) const; // with its ending; or none
    std::vector<std::string> List(std::string_view folder) const; // paths without endings, sorted
    void ForgetUnused();                                          // lets go of what nobody holds

private:
    friend class ReadAhead;
    AssetFile Open(AssetFolder&, const std::string& file);
    AssetMaker Read(AssetFolder&, const std::string& file, AssetMaker (*read)(const AssetFile&));

    std::vector<std::unique_ptr<AssetFolder>> folders;
    std::vector<ReadAhead*> ahead;
    Resources* behind = nullptr;
    std::map<std::pair<std::string, const Type*>, AssetPtr> known; // none: it can't be read
    std::vector<AssetPtr> added;                                   // which no file could give back
};

// A file that an asset is read from: one of a folder, or an item of an archive.
class AssetFile {
public:
    explicit AssetFile(std::filesystem::path onDisk) : place(std::move(onDisk)) {}
    AssetFile(std::filesystem::path name, std::string bytes) : place(std::move(name)), bytes(std::move(bytes)) {}

    std::string Ending() const { return place.extension(); }    // ".png"
    std::string Read() const;                                   // whole; throws if it can't be read
    std::shared_ptr<const nlohmann::ordered_json> Tree() const; // of JSON, parsed once; throws if it is none

    // For libraries that want a file. That of an item is written aside, and goes with whoever holds this last.
    std::shared_ptr<const std::filesystem::path> OnDisk() const;

private:
    std::filesystem::path place;
    std::optional<std::string> bytes; // none: they are on the disk
    mutable std::shared_ptr<const nlohmann::ordered_json> tree;
};

// How assets of a type are read. What takes long, such as decoding, is done in `read`: it may run beside the game, so it
// touches no things. Both throw std::runtime_error with what is wrong with the file.
struct AssetReader {
    using Read = AssetMaker (*)(const AssetFile&);

    std::vector<std::string> endings; // tried in order: {".svg", ".png"}
    Read read;
};
void KnowReader(const Type&, AssetReader);
void KnowStandIn(const Type&, AssetPtr (*standIn)());
AssetReader::Read ReaderOf(const std::string& ending); // none when several types are read from such files

// Where assets lie. Names have their endings here.
class AssetFolder {
public:
    virtual ~AssetFolder() = default;
    virtual bool Has(const std::string& file) const = 0;
    virtual AssetFile Open(const std::string& file) const = 0;
    virtual AssetMaker Read(const std::string& file, AssetReader::Read read) { return read(Open(file)); }
    virtual std::vector<std::string> List(std::string_view folder) const = 0;
};

// In a source file: READER(Picture, ReadPicture, ".svg", ".png")
// Types without one are data assets: JSON with the type's name in "type".
#define READER(Class, read, ...)                          \
    [[maybe_unused]] static const bool hasReader##Class = \
        (engine::KnowReader(engine::TypeOf<Class>(), {{__VA_ARGS__}, read}), true);

// STAND_IN(Picture, MissingPicture)
#define STAND_IN(Class, make)                              \
    [[maybe_unused]] static const bool hasStandIn##Class = \
        (engine::KnowStandIn(engine::TypeOf<Class>(), []() -> engine::AssetPtr { return make(); }), true);

}
