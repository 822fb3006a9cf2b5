#include "engine/video/film.h"
#include <algorithm>
#include <stdexcept>
extern "C" {
#include <libavutil/frame.h>
#include <libswscale/swscale.h>
}

namespace engine {

constexpr int MAX_SIDE = 4096;    // pixels
constexpr int OVERRUN = 64;       // bytes that the scaler writes after a row whose width isn't a multiple of 16
constexpr double LONGEST_WAY = 1; // seconds; up to this distance, decoding is faster than seeking

void FilmReader::FreeFrame::operator()(AVFrame* frame) const { av_frame_free(&frame); }
void FilmReader::FreeScaler::operator()(SwsContext* scaler) const { sws_freeContext(scaler); }

FilmReader::FilmReader(const std::string& file) : media(file, MediaFile::PicturePart), current(av_frame_alloc()) {
    length = media.Length();
    next = media.Next();
    if (!next) throw std::runtime_error("there are no pictures in it");
    if (length <= 0) throw std::runtime_error("it doesn't tell its length");
    if (next->width > MAX_SIDE || next->height > MAX_SIDE) throw std::runtime_error("its pictures are too large");
    GoTo(0);
}

bool FilmReader::GoTo(double seconds) {
    if (seconds < time || seconds > time + LONGEST_WAY) {
        media.Seek(seconds);
        next = media.Next();
    }
    time = seconds;
    bool isNew = false;
    while (next && (media.TimeOf(*next) <= seconds || !current->data[0])) {
        av_frame_unref(current.get());
        av_frame_ref(current.get(), next);
        next = media.Next();
        isNew = true;
    }
    if (isNew) Convert();
    return isNew;
}

void FilmReader::Convert() {
    const int width = std::min(current->width, MAX_SIDE), height = std::min(current->height, MAX_SIDE);
    shown.width = shown.width ? shown.width : width; // all pictures are scaled to the size of the first one
    shown.height = shown.height ? shown.height : height;
    const std::size_t size = std::size_t(shown.width) * shown.height * 4;
    shown.pixels.reserve(size + OVERRUN);
    shown.pixels.resize(size);
    scaler.reset(sws_getCachedContext(scaler.release(), current->width, current->height, AVPixelFormat(current->format),
                                      shown.width, shown.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr,
                                      nullptr));
    if (!scaler) throw std::runtime_error("its pictures can't be shown");
    std::uint8_t* const rows[] = {shown.pixels.data()};
    const int rowSizes[] = {shown.width * 4};
    sws_scale(scaler.get(), current->data, current->linesize, 0, current->height, rows, rowSizes);
}

}
