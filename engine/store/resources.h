#pragma once
#include "engine/base/asset.h"
#include "engine/base/register.h"
#include "engine/store/files.h"
#include <map>
#include <string>
#include <vector>

namespace engine {

// What ships with the game, found by path without an ending and by type: Find<Picture>("art/mic"). Each one is read
// once and shared. Several folders can be given: the first that has a path wins.
class Resources {
public:
    explicit Resources(std::vector<std::filesystem::path> folders);

    // None if there is none; a file that is there but can't be read is logged.
    template<class T> std::shared_ptr<T> Find(const std::string& path) {
        return std::dynamic_pointer_cast<T>(Find(path, TypeOf<T>()));
    }
    AssetPtr Find(const std::string& path, const Type& wanted);
    // For a file that names it: a type's stand-in takes the place of one that isn't there, and the log says who wants it.
    AssetPtr FindOrStandIn(const std::string& path, const Type& wanted, const std::string& who);

    // Made by code or a test; wins over files.
    template<class T> void Add(const std::string& path, std::shared_ptr<T> asset) {
        added.push_back(asset);
        known[{path, &TypeOf<T>()}] = std::move(asset);
    }
    std::vector<std::string> List(std::string_view folder) const; // paths without endings, sorted
    void ForgetUnused();                                          // lets go of what nobody holds

private:
    std::vector<Files> folders;
    std::map<std::pair<std::string, const Type*>, AssetPtr> known; // none: it can't be read
    std::vector<AssetPtr> added;                                   // which no file could give back
};

// How assets of a type are read. Throws std::runtime_error with what is wrong with the file.
struct AssetReader {
    std::vector<std::string> endings; // tried in order: {".svg", ".png"}
    AssetPtr (*read)(const std::filesystem::path& file, const std::string& path);
};
void KnowReader(const Type&, AssetReader);
void KnowStandIn(const Type&, AssetPtr (*standIn)());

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
