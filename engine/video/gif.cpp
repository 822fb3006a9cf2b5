#include "engine/video/gif.h"
#include "engine/base/register.h"
#include "engine/draw/drawable.h"
#include "engine/draw/texture.h"
#include "engine/scene/game.h"
#include "engine/sound/media_file.h"
#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>
extern "C" {
#include <libavutil/frame.h>
}

namespace engine {

constexpr float SHORTEST = 0.01f; // seconds; the last picture is shown for at least this long
constexpr const char* TOO_LARGE = "there isn't enough memory left for its pictures";

namespace {

// Checks the size that the file claims, before any of it is decoded.
void CheckHeader(const std::filesystem::path& file, std::int64_t bytesLeft) {
    std::uint8_t header[10] = {}; // "GIF89a", width, height
    std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(header), sizeof header);
    if (std::string_view(reinterpret_cast<char*>(header), 3) != "GIF") throw std::runtime_error("it is no GIF");
    const std::int64_t width = header[6] | header[7] << 8, height = header[8] | header[9] << 8;
    if (width * height * 4 > bytesLeft) throw std::runtime_error(TOO_LARGE);
}

// Gives transparent pixels the colour of a visible neighbour. Otherwise their white would show at the edges when the
// picture is scaled.
void SpreadColours(Image32& image) {
    auto* pixels = reinterpret_cast<std::uint32_t*>(image.pixels.data());
    const int width = image.width, count = width * image.height;
    for (int i = 0; i < count; ++i) {
        if (pixels[i] >> 24) continue;
        for (const int other : {i - 1, i + 1, i - width, i + width})
            if (other >= 0 && other < count && pixels[other] >> 24) pixels[i] = pixels[other] & 0xFFFFFF;
    }
}

// The decoder gives a pixel as one number: alpha, red, green, blue.
Image32 TakePixels(const AVFrame& frame) {
    Image32 image{frame.width, frame.height, std::vector<std::uint8_t>(std::size_t(frame.width) * frame.height * 4)};
    auto* to = reinterpret_cast<std::uint32_t*>(image.pixels.data());
    for (int y = 0; y < frame.height; ++y) {
        const auto* row = reinterpret_cast<const std::uint32_t*>(frame.data[0] + std::ptrdiff_t(y) * frame.linesize[0]);
        to = std::transform(row, row + frame.width, to, [](std::uint32_t pixel) {
            return (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF);
        });
    }
    SpreadColours(image);
    return image;
}

}

std::shared_ptr<const Gif> ReadGif(const std::filesystem::path& file, std::atomic<std::int64_t>& bytesLeft) {
    CheckHeader(file, bytesLeft);
    MediaFile media(file, MediaFile::PicturePart);
    const auto gif = std::make_shared<Gif>();
    while (const AVFrame* frame = media.Next()) {
        const std::int64_t bytes = std::int64_t(frame->width) * frame->height * 4;
        if ((bytesLeft -= bytes) < 0) throw std::runtime_error(TOO_LARGE);
        const bool isFirst = gif->frames.empty();
        if (!isFirst && (frame->width != gif->frames[0].image.width || frame->height != gif->frames[0].image.height))
            throw std::runtime_error("its pictures differ in size");
        const float begin = float(media.TimeOf(*frame));
        if (!isFirst) gif->frames.back().end = begin;
        gif->frames.push_back({TakePixels(*frame), begin});
    }
    if (gif->frames.empty()) throw std::runtime_error("there are no pictures in it");
    gif->frames.back().end = std::max(float(media.Length()), gif->frames.back().end + SHORTEST);
    return gif;
}

REGISTER(GifPlayer)

void GifPlayer::Play(std::shared_ptr<const Gif> wanted) {
    if (gif != wanted) picture = nullptr;
    gif = std::move(wanted);
    time = 0;
    Show(0);
}

void GifPlayer::Step() {
    if (!gif) return;
    time = std::fmod(time + float(object->game->clock.delta) * std::max(speed, 0.0f), gif->frames.back().end);
    const auto frame = std::ranges::upper_bound(gif->frames, time, {}, &Gif::Frame::end);
    Show(std::size_t(frame - gif->frames.begin()));
}

void GifPlayer::Show(std::size_t frame) {
    const Image32& image = gif->frames[frame].image;
    if (!picture) picture = MakePicture(image);
    else if (frame != shown) picture->texture->Change(image, 0, 0);
    shown = frame;
    if (const auto sprite = object->Get<Sprite>()) sprite->picture = picture;
}

}
