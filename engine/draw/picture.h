#pragma once
#include "engine/base/asset.h"
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Texture; // the pixels or shapes of a picture; see texture.h

constexpr float PIXELS_PER_UNIT = 100;

// A picture, or a part of a larger one. SVG is drawn at the size that the screen needs.
class Picture : public Asset {
public:
    Vec2 size; // in design pixels: the size in the file, whatever the size on the screen
    std::shared_ptr<Texture> texture;
    Box part{{0, 0}, {1, 1}}; // rectangle of the texture that is shown, 0 to 1, y down

    Vec2 Units() const { return size / PIXELS_PER_UNIT; }
    std::shared_ptr<Picture> Cut(Box pixels) const; // a part of the picture, in design pixels, y down

    FIELDS(Picture, Asset)
};

// Pixels in memory: red, green, blue, alpha, from the top left.
struct Image32 {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
};

std::shared_ptr<Picture> MakePicture(Image32);
std::shared_ptr<Picture> MakePictureFromSvg(std::string svg); // throws if the text isn't an SVG
std::shared_ptr<Picture> MissingPicture();                    // placeholder for pictures that can't be found

Image32 DecodeImage(std::string_view bytes); // PNG or JPEG; throws if it can't be read
void WritePng(const Image32&, const std::string& file);

}
