#pragma once
#include "engine/base/asset.h"
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

class Texture; // what it is painted with; see texture.h

constexpr float PIXELS_PER_UNIT = 100;

// A picture, or a part of a larger one. SVG is drawn at the size that the screen needs.
class Picture : public Asset {
public:
    Vec2 size; // in pixels of the design, whatever the screen
    std::shared_ptr<Texture> texture;
    Box part{{0, 0}, {1, 1}}; // of the texture, y down

    Vec2 Units() const { return size / PIXELS_PER_UNIT; }
    std::shared_ptr<Picture> Cut(Box pixels) const; // shares the texture; pixels of the design, y down

    FIELDS(Picture, Asset)
};

// Pixels in memory: red, green, blue, alpha, from the top left.
struct Image32 {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
};

std::shared_ptr<Picture> MakePicture(Image32);
std::shared_ptr<Picture> MakePictureFromSvg(std::string svg); // throws if it is none
std::shared_ptr<Picture> MissingPicture();                    // to be seen where one can't be found

Image32 DecodeImage(std::span<const std::uint8_t> bytes); // PNG or JPEG; throws what is wrong
void WritePng(const Image32&, const std::string& file);

}
