#pragma once

#include "workshop/music/score.h"
#include "workshop/music/singer.h"

#include <filesystem>
#include <functional>

namespace music {

// A cache of rendered sounds that several builds share. Files are named after a hash of everything that they are made
// of, so a piece is only rendered again if it would sound different. Files are hard-linked, or copied if the cache is
// on another disk.
class RenderCache {
public:
    RenderCache() = default; // caches nothing
    RenderCache(std::filesystem::path folder, const std::filesystem::path& code);

    std::string KeyOf(const Piece& piece, const Choir& choir) const;
    std::string KeyOf(const Singer& singer) const; // for the sound font of a singer

    // Creates `files`, from the cache if possible. Otherwise it calls `make` with the paths to write them to.
    using Files = std::vector<std::filesystem::path>;
    void Provide(const Files& files, const std::string& key, const std::function<void(const Files&)>& make) const;

    void Tidy() const; // deletes files that are older than an hour and that no build uses

private:
    std::filesystem::path folder; // empty if nothing is cached
    std::string code;             // hash of the program's sources
};

} // namespace music
