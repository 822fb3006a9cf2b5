#pragma once
#include "engine/store/resources.h"
#include <atomic>
#include <future>
#include <set>

namespace engine {

// Reads a file beside the running game, and what it names, and what those name, so that making all of it takes a few
// milliseconds. What nobody has asked for by then goes with this.
//
//     const ReadAhead stage("maps/harbour");
//     co_yield Until{[&stage] { return stage.IsDone(); }};
//     The<Resources>().Find<Template>("maps/harbour");
class ReadAhead {
public:
    explicit ReadAhead(std::string path); // among The<Resources>, which outlive it
    ReadAhead(const ReadAhead&) = delete;
    ReadAhead& operator=(const ReadAhead&) = delete;
    ~ReadAhead(); // gives up, and waits for the file that is being read

    bool WasKnown() const { return !done.valid(); } // there was nothing to read
    bool IsDone() const;                            // a run without a window waits for it, and is the same each time
    float Progress() const;                         // 0 to 1: how much of what the file names was read

    // Once it is done: the templates that it places, each after those that it needs, and itself as the last one.
    const std::vector<std::string>& Templates() const { return templates; }

private:
    friend class Resources;
    // Once each. None if it wasn't read, or isn't ready: whoever needs it now reads it himself.
    std::optional<AssetFile> TakeFile(const std::string& file); // JSON, parsed
    AssetMaker TakeMaker(const std::string& file);              // of all others

    void Read(const std::string& path, bool isTemplate);
    void ReadFile(const AssetFolder&, const std::string& file);
    const std::vector<std::string>& NamesIn(const AssetFolder&, const std::string& folder);

    Resources& resources;
    std::set<std::string> seen; // paths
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
