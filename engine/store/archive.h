#pragma once
#include "engine/store/resources.h"
#include <atomic>
#include <future>
#include <span>

namespace engine {

// Assets in one file, as a server offers them: a zip whose names keep their order. What an asset names is looked for in
// its own archive first, and then in the game.
//
//     if (const auto archive = Archive::Open(file)) stage = archive->Find<Template>("maps/harbour");
class Archive : public Thing {
public:
    static std::shared_ptr<Archive> Open(const std::filesystem::path& file); // none, and a line in the log: it is none

    const std::vector<std::string>& Names() const { return names; }      // with their endings, in the order of packing
    template<class T> std::shared_ptr<T> Find(const std::string& path) { // without an ending; read once and shared
        return std::dynamic_pointer_cast<T>(Find(path, TypeOf<T>()));
    }
    AssetPtr Find(const std::string& path, const Type& wanted);

    // References to it test false from now on. What was taken from it lives on with those who hold it.
    void Close();

    struct Entry {
        std::string name;
        std::filesystem::path file;
    };
    static void Write(const std::filesystem::path& file, std::span<const Entry>); // throws what goes wrong

private:
    friend class ArchiveLoading;
    class Items;
    explicit Archive(std::unique_ptr<Items>);

    std::vector<std::string> names;
    std::unique_ptr<Resources> assets; // none: it is closed
};

// An archive that is opened beside the running game, pictures and sounds decoded, so that taking assets from it is quick.
class ArchiveLoading {
public:
    explicit ArchiveLoading(std::filesystem::path file);
    ~ArchiveLoading() { isGivenUp = true; } // and waits for what is being decoded

    float Progress() const { return progress; } // 0 to 1
    bool IsDone(int patience = 0) const {       // milliseconds: headless frames are faster than any decoder
        return coming.wait_for(std::chrono::milliseconds(patience)) == std::future_status::ready;
    }
    std::shared_ptr<Archive> Take(); // once, when it is done; none, and a line in the log: it is no archive

private:
    const std::filesystem::path file;
    std::atomic<float> progress = 0;
    std::atomic<bool> isGivenUp = false;
    std::future<std::unique_ptr<Archive::Items>> coming;
};

}
