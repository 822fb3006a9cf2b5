#pragma once
#include "engine/draw/picture.h"
#include <cmath>
#include <ostream>

namespace engine {

const Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, WHITE{1, 1, 1, 1}, BLACK{0, 0, 0, 1};

// A picture of 8 x 8 pixels: red and green above, blue and white below.
inline std::shared_ptr<Picture> FourColors() {
    Image32 image{8, 8, {}};
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 8; ++x)
            for (const bool part : {x >= 4 ? y >= 4 : y < 4, x >= 4, y >= 4, true})
                image.pixels.push_back(part ? 255 : 0);
    return MakePicture(std::move(image));
}

// The colour of a pixel, with each channel rounded to tenths. `pixel` is counted from the lower left corner.
inline Color ColorAt(const Image32& image, Vec2 pixel) {
    const auto at = (std::size_t(image.height - 1 - int(pixel.y)) * image.width + int(pixel.x)) * 4;
    const auto part = [&](int i) { return std::round(float(image.pixels.at(at + i)) / 25.5f) / 10; };
    return {part(0), part(1), part(2), part(3)};
}

inline void PrintTo(const Color& c, std::ostream* out) {
    *out << "(" << c.r << ", " << c.g << ", " << c.b << ", " << c.a << ")";
}

}
