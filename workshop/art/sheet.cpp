#include "workshop/art/sheet.h"
#include <SDL_image.h>
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace art {

constexpr int MAX_WIDTH = 2000;

void WriteSheet(const std::string& file, int side, const std::vector<std::string>& svgs) {
    if (side < 1) throw std::runtime_error("the side of a picture is a number of pixels");
    const int count = int(svgs.size()), columns = std::clamp(MAX_WIDTH / side, 1, count);
    SDL_Surface* sheet = SDL_CreateRGBSurfaceWithFormat(0, columns * side, (count + columns - 1) / columns * side, 32,
                                                        SDL_PIXELFORMAT_RGBA32);
    SDL_FillRect(sheet, nullptr, SDL_MapRGB(sheet->format, 0x6c, 0x66, 0x9c));
    for (int i = 0; i < count; ++i) {
        SDL_RWops* stream = SDL_RWFromFile(svgs[std::size_t(i)].c_str(), "rb");
        SDL_Surface* picture = stream ? IMG_LoadSizedSVG_RW(stream, side, side) : nullptr;
        if (stream) SDL_RWclose(stream);
        if (!picture) throw std::runtime_error(svgs[std::size_t(i)] + " can't be drawn: " + SDL_GetError());
        SDL_Rect place{i % columns * side + (side - picture->w) / 2, i / columns * side + (side - picture->h) / 2, 0, 0};
        SDL_BlitSurface(picture, nullptr, sheet, &place);
        SDL_FreeSurface(picture);
    }
    const bool isWritten = IMG_SavePNG(sheet, file.c_str()) == 0;
    SDL_FreeSurface(sheet);
    if (!isWritten) throw std::runtime_error(file + " can't be written: " + SDL_GetError());
}

}
