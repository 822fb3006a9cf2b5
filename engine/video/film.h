#pragma once
#include "engine/draw/picture.h"
#include "engine/sound/media_file.h"

struct SwsContext;

namespace engine {

// Reads the pictures of a film. Throws if that fails.
class FilmReader {
public:
    explicit FilmReader(const std::string& file);

    bool GoTo(double seconds); // returns true if `Shown` has changed
    const Image32& Shown() const { return shown; }
    double Length() const { return length; } // seconds

private:
    struct FreeFrame {
        void operator()(AVFrame*) const;
    };
    struct FreeScaler {
        void operator()(SwsContext*) const;
    };
    void Convert();

    MediaFile media;
    std::unique_ptr<AVFrame, FreeFrame> current;
    std::unique_ptr<SwsContext, FreeScaler> scaler;
    const AVFrame* next = nullptr; // shown when its time comes; null after the last one
    double length = 0, time = 0;
    Image32 shown;
};

}
