#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/component.h"
#include <atomic>
#include <filesystem>

namespace engine {

// The pictures of an animated GIF, in memory.
struct Gif {
    struct Frame {
        Image32 image;
        float end; // seconds after the first one's beginning
    };
    std::vector<Frame> frames; // at least one, all of the same size
};

// Takes a while: to be done beside the game. Throws what is wrong with the file. Its pictures take their memory from
// `bytesLeft`, which files can share while they are read side by side.
std::shared_ptr<const Gif> ReadGif(const std::filesystem::path& file, std::atomic<std::int64_t>& bytesLeft);

// Shows a GIF on the sprite of its object, over and over.
class GifPlayer : public Component {
public:
    float speed = 1; // 1: as the file tells

    void Play(std::shared_ptr<const Gif>); // from its first picture

    FIELDS(GifPlayer, Component, speed)

protected:
    void Step() override;

private:
    void Show(std::size_t frame);

    std::shared_ptr<const Gif> gif;
    std::shared_ptr<Picture> picture; // one for all frames, so that a GIF takes its memory once
    std::size_t shown = 0;
    float time = 0; // seconds
};

}
