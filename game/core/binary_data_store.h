#pragma once
#include "engine/base/json.h"
#include "game/core/storage_registry.h"

namespace turnsong {

// Stores single records, each in a file of its own. In spite of the name, the files contain JSON.
class BinaryDataStore {
public:
    template<class T> static void Save(const T& record, const std::string& name = "gamedata") {
        if (Files().WriteText(FileOf(name), WriteJson(record)).empty())
            throw std::runtime_error("can't write " + FileOf(name));
    }

    // Returns nullopt if there is no such file, or if it contains another type of record.
    template<class T> static std::optional<T> Load(const std::string& name = "gamedata") {
        T record;
        if (!Files().FileExists(FileOf(name))) return {};
        const auto faults = ReadJson(Files().ReadText(FileOf(name)), TypeOf<T>(), BeginOf(record), {}, true);
        return faults.empty() ? std::optional(record) : std::nullopt;
    }

private:
    static LocalFileSystem& Files() { return StorageRegistry::Instance().GetFileSystem(); }
    static std::string FileOf(const std::string& name) { return name + ".dat"; }
};

}
