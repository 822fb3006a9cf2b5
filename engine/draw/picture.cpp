#include "engine/draw/picture.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"
#include "engine/store/decoded_bytes.h"
#include "engine/store/resources.h"
#include <SDL_image.h>
#include <sstream>
#include <stdexcept>

namespace engine {

// A limit, because pictures can be downloaded, and a small file can claim any size.
constexpr int MAX_SIDE = 8192; // pixels

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Image32 TakePixels(SDL_Surface* surface) {
    if (!surface) throw std::runtime_error(std::string("is no picture: ") + SDL_GetError());
    const Surface converted(SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!converted) throw std::runtime_error(SDL_GetError());
    Image32 image{converted->w, converted->h, std::vector<std::uint8_t>(std::size_t(converted->w) * converted->h * 4)};
    decodedBytes += image.pixels.size();
    for (int row = 0; row < image.height; ++row)
        std::copy_n(static_cast<const std::uint8_t*>(converted->pixels) + std::size_t(row) * converted->pitch,
                    std::size_t(image.width) * 4, &image.pixels[std::size_t(row) * image.width * 4]);
    return image;
}

void CheckSize(std::int64_t width, std::int64_t height) {
    if (width <= 0 || height <= 0 || width > MAX_SIDE || height > MAX_SIDE)
        throw std::runtime_error("its width and height can't be used");
}

// Looks at the size that a PNG or JPEG file claims, before any of it is decoded.
void CheckFile(std::string_view bytes) {
    const auto number = [&](std::size_t at, std::size_t count) {
        std::int64_t value = 0;
        for (std::size_t i = at; i < at + count; ++i)
            value = value << 8 | (i < bytes.size() ? std::uint8_t(bytes[i]) : 0);
        return value;
    };
    if (number(0, 4) == 0x89504E47) return CheckSize(number(16, 4), number(20, 4));
    if (number(0, 2) != 0xFFD8) throw std::runtime_error("is neither PNG nor JPEG");
    for (std::size_t at = 2; at + 9 < bytes.size(); at += 2 + std::size_t(number(at + 2, 2))) {
        const auto marker = number(at, 2); // the start-of-frame marker holds the size
        const bool isFrame =
            marker >= 0xFFC0 && marker <= 0xFFCF && marker != 0xFFC4 && marker != 0xFFC8 && marker != 0xFFCC;
        if (isFrame) return CheckSize(number(at + 7, 2), number(at + 5, 2));
    }
    throw std::runtime_error("is no picture");
}

// Reads a length in pixels from an attribute of a tag; 0 if it is missing or has another unit, such as %.
float ReadLength(std::string_view tag, std::string_view name) {
    const std::size_t at = tag.find(std::string(" ") + std::string(name) + "=\"");
    if (at == tag.npos) return 0;
    std::string_view value = tag.substr(at + name.size() + 3);
    value = value.substr(0, value.find('"'));
    if (value.ends_with("px")) value.remove_suffix(2);
    return float(ReadNumber(value).value_or(0));
}

Vec2 ReadSvgSize(std::string_view svg) {
    const std::size_t begin = svg.find("<svg"), end = svg.find('>', std::min(begin, svg.size()));
    if (end == svg.npos) throw std::runtime_error("is no SVG picture");
    std::string tag(svg.substr(begin, end - begin));
    std::ranges::replace(tag, '\n', ' ');
    Vec2 size{ReadLength(tag, "width"), ReadLength(tag, "height")};
    if (const std::size_t at = tag.find("viewBox=\""); at != tag.npos && (size.x <= 0 || size.y <= 0)) {
        std::istringstream numbers(tag.substr(at + 9));
        float x = 0, y = 0;
        numbers >> x >> y >> size.x >> size.y;
    }
    CheckSize(std::int64_t(std::ceil(size.x)), std::int64_t(std::ceil(size.y)));
    return size;
}

AssetMaker ReadPicture(const AssetFile& file) {
    std::string bytes = file.Read();
    if (file.Ending() == ".svg")
        return [svg = std::move(bytes)](const std::string&) mutable { return MakePictureFromSvg(std::move(svg)); };
    const auto image = std::make_shared<Image32>(DecodeImage(bytes));
    return [image](const std::string&) { return MakePicture(std::move(*image)); };
}

}

REGISTER(Picture)
READER(Picture, ReadPicture, ".svg", ".png", ".jpg")
STAND_IN(Picture, MissingPicture)

std::shared_ptr<Picture> Picture::Cut(Box pixels) const {
    auto cut = std::make_shared<Picture>();
    const Vec2 each{part.Size().x / size.x, part.Size().y / size.y};
    cut->size = pixels.Size();
    cut->texture = texture;
    cut->part = {part.min + pixels.min * each, part.min + pixels.max * each};
    return cut;
}

std::shared_ptr<Picture> MakePicture(Image32 image) {
    auto picture = std::make_shared<Picture>();
    picture->size = {float(image.width), float(image.height)};
    picture->texture = std::make_shared<Texture>(std::move(image));
    return picture;
}

std::shared_ptr<Picture> MakePictureFromSvg(std::string svg) {
    auto picture = std::make_shared<Picture>();
    picture->size = ReadSvgSize(svg);
    picture->texture = std::make_shared<Texture>(std::move(svg), picture->size);
    if (IsProvided<Renderer>()) picture->texture->Prepare(The<Renderer>().UsualScale());
    return picture;
}

std::shared_ptr<Picture> MissingPicture() {
    static const auto picture = MakePictureFromSvg(R"(<svg width="64" height="64">
        <rect width="64" height="64" fill="#ff00ff"/>
        <path d="M0 0h32v64h32v-32h-64z" fill="#000000"/></svg>)");
    return picture;
}

Image32 DecodeImage(std::string_view bytes) {
    CheckFile(bytes);
    const Surface surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), SDL_FreeSurface);
    return TakePixels(surface.get());
}

void WritePng(const Image32& image, const std::string& file) {
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(image.pixels.data()), image.width,
                                                             image.height, 32, image.width * 4, SDL_PIXELFORMAT_RGBA32),
                          SDL_FreeSurface);
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0)
        throw std::runtime_error(file + " can't be written: " + SDL_GetError());
}

}
