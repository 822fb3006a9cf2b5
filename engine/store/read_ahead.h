#pragma once
#include "engine/store/resources.h"
#include <atomic>
#include <future>
#include <set>

namespace engine {

// Reads a file on a worker thread, and recursively all files that it names. Creating the assets then takes only a few
// milliseconds. Files that nobody has asked for are dropped when this object is destroyed.
//
//     const ReadAhead stage("maps/harbour");
//     co_yield Until{[&stage] { return stage.IsDone(); }};
//     The<Resources>().Find<Template>("maps/harbour");
class ReadAhead {
public:
    explicit ReadAhead(std::string path); // reads from The<Resources>(), which must outlive this object
    ReadAhead(const ReadAhead&) = delete;
    ReadAhead& operator=(const ReadAhead&) = delete;
    ~ReadAhead(); // cancels, but waits for the file that is being read

    bool WasLoaded() const { return !done.valid(); } // the asset was loaded before, so there was nothing to read
    bool IsDone() const;                             // waits in a headless run, so that every run is the same
    float Progress() const;                          // 0 to 1: share of the referenced files that has been read

    // Once it is done: the templates that the file uses, each after those that it needs itself. The file comes last.
    const std::vector<std::string>& Templates() const { return templates; }

private:
    friend class Resources;
    // These return each file only once. Empty if it wasn't read or isn't ready. The caller then has to read it.
    std::optional<AssetFile> TakeFile(const std::string& file); // a JSON file, already parsed
    AssetMaker TakeMaker(const std::string& file);              // any other file, already decoded

    void Read(const std::string& path, bool isTemplate);
    void ReadFile(const AssetFolder&, const std::string& file);
    const std::vector<std::string>& NamesIn(const AssetFolder&, const std::string& folder);

    Resources& resources;
    std::set<std::string> seen; // paths that were read, or were loaded before
    std::vector<std::string> templates;
    std::map<std::pair<const AssetFolder*, std::string>, std::vector<std::string>> names;
    std::map<std::string, AssetFile> files;
    std::map<std::string, AssetMaker> makers;
    std::atomic<bool> isGivenUp = false;
    std::atomic<float> progress = 0;
    std::future<void> done;
    int task = 0;
};

}
