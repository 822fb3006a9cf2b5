#pragma once
#include "engine/store/resources.h"
#include <atomic>
#include <future>
#include <span>

namespace engine {

// Assets in a zip file, as servers offer them for download. Other assets that they refer to are looked up in the
// archive first, and then in the game's resources.
//
//     if (const auto archive = Archive::Open(file)) stage = archive->Find<Template>("maps/harbour");
class Archive : public Thing {
public:
    static std::shared_ptr<Archive> Open(const std::filesystem::path& file); // null if it can't be read (logged)

    const std::vector<std::string>& Names() const { return names; }      // with extensions, in the order of packing
    template<class T> std::shared_ptr<T> Find(const std::string& path) { // without extension; read once and shared
        return std::dynamic_pointer_cast<T>(Find(path, TypeOf<T>()));
    }
    AssetPtr Find(const std::string& path, const Type& wanted);

    // Refs to the archive test false from now on. Assets that were read from it exist as long as something refers to
    // them.
    void Close();

    struct Entry {
        std::string name;
        std::filesystem::path file;
    };
    static void Write(const std::filesystem::path& file, std::span<const Entry>); // throws if anything goes wrong

private:
    friend class ArchiveLoading;
    class Items;
    explicit Archive(std::unique_ptr<Items>);

    std::vector<std::string> names;
    std::unique_ptr<Resources> assets; // null if the archive is closed
};

// Opens an archive on a thread of its own, and decodes pictures and sounds, so that taking assets from it is fast.
class ArchiveLoading {
public:
    explicit ArchiveLoading(std::filesystem::path file);
    ~ArchiveLoading() { isGivenUp = true; } // then the destructor of `coming` waits until the current item is decoded

    float Progress() const { return progress; } // 0 to 1
    // Waits for up to `patience` ms. Headless runs need that: their frames take almost no time, so thousands would pass
    // before the archive is decoded.
    bool IsDone(int patience = 0) const {
        return coming.wait_for(std::chrono::milliseconds(patience)) == std::future_status::ready;
    }
    std::shared_ptr<Archive> Open(); // call once, after IsDone; null if it isn't an archive, which is logged

private:
    const std::filesystem::path file;
    std::atomic<float> progress = 0;
    std::atomic<bool> isGivenUp = false;
    std::future<std::unique_ptr<Archive::Items>> coming;
};

}
