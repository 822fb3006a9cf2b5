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
        float end; // when it is replaced by the next one, in seconds since the GIF began
    };
    std::vector<Frame> frames; // at least one, all of the same size
};

// Slow, so call it on a worker thread. Subtracts the memory of the pictures from `bytesLeft`, which files that are read
// at the same time can share. Throws if that isn't enough, or if the file can't be read.
std::shared_ptr<const Gif> ReadGif(const std::filesystem::path& file, std::atomic<std::int64_t>& bytesLeft);

// Shows a GIF on the sprite of its object, over and over.
class GifPlayer : public Component {
public:
    float speed = 1; // 1: as set in the file

    void Play(std::shared_ptr<const Gif>); // from its first picture

    FIELDS(GifPlayer, Component, speed)

protected:
    void Step() override;

private:
    void Show(std::size_t frame);

    std::shared_ptr<const Gif> gif;
    std::shared_ptr<Picture> picture; // reused for all frames, so that the GPU holds only one of them
    std::size_t shown = 0;
    float time = 0; // seconds
};

}
