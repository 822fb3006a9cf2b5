#pragma once

#include "workshop/music/score.h"
#include "workshop/music/singer.h"

#include <filesystem>
#include <functional>

namespace music {

// Keeps what was played, named after all that it was made of, so that no build plays a piece again that it or another
// one has played. Files are shared, not copied.
class Shelf {
public:
    Shelf() = default; // keeps nothing
    Shelf(std::filesystem::path folder, const std::filesystem::path& code);

    std::string KeyOf(const Piece& piece, const Choir& choir) const;
    std::string KeyOf(const Singer& singer) const; // of his voice alone

    // Puts the files there, made by `make` if nobody has yet. It is told where to write them.
    using Files = std::vector<std::filesystem::path>;
    void Provide(const Files& files, const std::string& key, const std::function<void(const Files&)>& make) const;

    void Tidy() const; // throws away what no build has used for an hour

private:
    std::filesystem::path folder; // none: nothing is kept
    std::string code;
};

} // namespace music
