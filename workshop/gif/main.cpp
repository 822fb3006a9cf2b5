// Creates a singer whose moves are GIFs, from a drawing that has a singer's poses:
//
//     gif ART singers/scrap COLOUR FOLDER     writes FOLDER/scrap.json, and GIFs and faces into FOLDER/scrap/
//
// COLOUR is the colour of the singer's health bar, by its name in the palette.

#include "engine/base/json_tree.h"
#include "engine/store/files.h"
#include "game/tools/beatmap_convert/ffmpeg.h"
#include "workshop/art/drawing.h"
#include "workshop/art/files.h"
#include <SDL_image.h>
#include <algorithm>
#include <iostream>

namespace fs = std::filesystem;
using namespace art;

namespace {

constexpr int FRAMES = 8;          // frames in each GIF
constexpr float SHARPNESS = 1.5f;  // pixels of a GIF per pixel of the finished picture
constexpr float PER_UNIT = 100;    // pixels of the finished picture in a unit of the stage
constexpr int FACE = 256;          // pixels, width and height of a face
constexpr float SING_DURATION = 8; // quarter beats; a held note starts its GIF again after a third of this

// A pose, or an interpolation between two.
struct Key {
    float time; // seconds
    const char* pose;
    const char* towards = nullptr;
    float share = 0;
};
struct Move {
    const char* name; // the trigger that plays the move
    std::vector<Key> keys;
    float length; // seconds until the GIF starts again
};

// The last frame is long enough for the game to switch to another GIF before this one starts again, even in a slow
// song. The game switches shortly after a note, and two beats after "Idle" began.
const std::vector<Move> MOVES{
    {"Idle", {{0, "idle1"}, {0.12f, "idle2"}, {0.26f, "idle3"}, {0.6f, "idle4"}}, 1.4f},
    {"Sing0", {{0, "left1"}, {0.08f, "left2"}, {0.3f, "left3"}}, 1},
    {"Sing1", {{0, "down1"}, {0.08f, "down2"}, {0.3f, "down3"}}, 1},
    {"Sing2", {{0, "up1"}, {0.08f, "up2"}, {0.3f, "up3"}}, 1},
    {"Sing3", {{0, "right1"}, {0.08f, "right2"}, {0.3f, "right3"}}, 1},
    {"MissNote0", {{0, "miss-left"}, {0.1f, "miss-left", "idle1", 0.2f}, {0.3f, "miss-left"}}, 1},
    {"MissNote1", {{0, "miss-down"}, {0.1f, "miss-down", "idle1", 0.2f}, {0.3f, "miss-down"}}, 1},
    {"MissNote2", {{0, "miss-up"}, {0.1f, "miss-up", "idle1", 0.2f}, {0.3f, "miss-up"}}, 1},
    {"MissNote3", {{0, "miss-right"}, {0.1f, "miss-right", "idle1", 0.2f}, {0.3f, "miss-right"}}, 1},
    {"hum", {{0, "left3"}, {0.43f, "up3"}, {0.86f, "right3"}, {1.29f, "up3"}, {2, "idle3"}}, 2.4f},
    {"lose", {{0, "lose1"}, {0.8f, "lose2"}, {1.6f, "lose1"}}, 1.8f}};

// ---- pictures

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface Checked(SDL_Surface* surface) {
    if (!surface) throw std::runtime_error(std::string("a pose can't be drawn: ") + SDL_GetError());
    return {surface, SDL_FreeSurface};
}

Surface Render(const art::Picture& picture, int width, int height) {
    SDL_RWops* stream = SDL_RWFromConstMem(picture.svg.data(), int(picture.svg.size()));
    const Surface drawn = Checked(IMG_LoadSizedSVG_RW(stream, width, height));
    SDL_RWclose(stream);
    return Checked(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0));
}

// A pixel of a GIF is either opaque or transparent.
bool IsSeen(const SDL_Surface& picture, int x, int y) {
    return static_cast<const Uint8*>(picture.pixels)[y * picture.pitch + x * 4 + 3] > 127;
}

// The smallest rectangle around the visible pixels of all pictures.
SDL_Rect SeenPart(const std::vector<Surface>& pictures) {
    SDL_Rect part{0, 0, 0, 0};
    for (const Surface& picture : pictures)
        for (int y = 0; y < picture->h; ++y)
            for (int x = 0; x < picture->w; ++x)
                if (const SDL_Rect pixel{x, y, 1, 1}; IsSeen(*picture, x, y)) SDL_UnionRect(&part, &pixel, &part);
    return part;
}

void Save(SDL_Surface& picture, const SDL_Rect& part, const fs::path& file) {
    auto* begin = static_cast<Uint8*>(picture.pixels) + part.y * picture.pitch + part.x * 4;
    const Surface cut =
        Checked(SDL_CreateRGBSurfaceWithFormatFrom(begin, part.w, part.h, 32, picture.pitch, SDL_PIXELFORMAT_RGBA32));
    if (IMG_SavePNG(cut.get(), file.c_str()) != 0) throw std::runtime_error("can't write " + file.string());
}

// ---- a singer

class SingerMaker {
public:
    SingerMaker(const fs::path& art, const std::string& drawing, const fs::path& folder)
        : palette(ReadPalette(ReadText(art / "palette"), (art / "palette").string())),
          folder(folder / fs::path(drawing).filename()) {
        const fs::path file = art / (drawing + ".draw");
        figure = ReadDrawings(ReadText(file), file.string(), palette).at(0);
    }

    void Make(const std::string& colour) {
        if (!palette.contains(colour)) throw std::runtime_error("the palette has no colour " + colour);
        fs::create_directories(folder);
        const std::string id = folder.filename();
        engine::Json record{{"type", "CharacterGifData"}, {"id", id}, {"is_boyfriend", true}};
        for (const Move& move : MOVES) record["animations"].push_back(MakeGif(move));
        record["footPosition"] = Foot();
        MakeFaces();
        record["health_icon"] = "gifs/" + id + "/faces";
        const std::string light = palette.at(colour).light; // for example "#ffd04b"
        for (const int part : {1, 3, 5})
            record["healthbar_colors"].push_back(std::stoi(light.substr(part, 2), nullptr, 16));
        record["sing_duration"] = SING_DURATION;
        Write(folder.string() + ".json", record.dump(4) + "\n");
    }

private:
    const Pose& Find(const std::string& name) const {
        const auto found = std::ranges::find(figure.poses, name, &Pose::name);
        if (found == figure.poses.end()) throw std::runtime_error("there is no pose " + name);
        return *found;
    }

    Pose PoseOf(const Key& key) const {
        return key.towards ? Between(Find(key.pose), Find(key.towards), key.share) : Find(key.pose);
    }

    Surface Draw(const Pose& pose) const {
        const Point size = figure.size * figure.scale * SHARPNESS;
        return Render(DrawPose(figure, pose, palette), int(size.x), int(size.y));
    }

    // Spreads the frames evenly over the keys, not over time, so that quick parts get more of them. Returns the move's
    // entry for the singer's record.
    engine::Json MakeGif(const Move& move) const {
        std::vector<Surface> frames;
        std::vector<float> times;
        for (int i = 0; i < FRAMES; ++i) {
            const float place = float(i) * float(move.keys.size() - 1) / (FRAMES - 1);
            const auto before = std::min(std::size_t(place), move.keys.size() - 2);
            const Key &from = move.keys[before], &to = move.keys[before + 1];
            const float share = place - float(before);
            const bool isNearer = share < 0.5f; // the frame has the looks of the nearer key
            frames.push_back(Draw(isNearer ? Between(PoseOf(from), PoseOf(to), share)
                                           : Between(PoseOf(to), PoseOf(from), 1 - share)));
            times.push_back(from.time + (to.time - from.time) * share);
        }
        times.push_back(move.length);

        const engine::TemporaryFolder pictures;
        const SDL_Rect part = SeenPart(frames);
        std::string list = "ffconcat version 1.0\n";
        for (std::size_t i = 0; i < frames.size(); ++i) {
            const std::string name = std::to_string(i) + ".png";
            Save(*frames[i], part, pictures / name);
            list +=
                "file " + name + "\noption framerate 100\nduration " + std::to_string(times[i + 1] - times[i]) + "\n";
        }
        Write(pictures / "list", list);
        turnsong::RunFfmpeg({"-safe", "0", "-i", pictures / "list", "-fps_mode", "passthrough", "-final_delay",
                             std::to_string(std::lround(100 * (times[FRAMES] - times[FRAMES - 1]))), "-filter_complex",
                             "split[a][b];[a]palettegen=reserve_transparent=1[p];[b][p]paletteuse=dither=none"},
                            folder / (std::string(move.name) + ".gif"));

        const Point middle{float(part.x) + float(part.w) / 2, float(part.y) + float(part.h) / 2};
        const Point place = InUnits(middle);
        return {{"name", move.name},
                {"file", "gifs/" + folder.filename().string() + "/" + move.name},
                {"scale", 1 / SHARPNESS},
                {"xOffset", place.x},
                {"yOffset", place.y}};
    }

    // Converts a pixel of a frame to units of the stage, counted from the middle of the frame, y up.
    Point InUnits(Point pixel) const {
        const Point middle = figure.size * figure.scale / 2;
        return {(pixel.x / SHARPNESS - middle.x) / PER_UNIT, (middle.y - pixel.y / SHARPNESS) / PER_UNIT};
    }

    // The singer stands on the lowest visible pixels of the first idle pose.
    engine::Json Foot() const {
        std::vector<Surface> pose;
        pose.push_back(Draw(Find("idle1")));
        const SDL_Rect part = SeenPart(pose);
        int left = part.x, right = part.x + part.w, bottom = part.y + part.h - 1;
        while (!IsSeen(*pose[0], left, bottom)) ++left;
        while (!IsSeen(*pose[0], right - 1, bottom)) --right;
        const Point place = InUnits({float(left + right) / 2, float(bottom + 1)});
        return {place.x, place.y};
    }

    void MakeFaces() const {
        const Surface sheet = Checked(SDL_CreateRGBSurfaceWithFormat(0, 3 * FACE, FACE, 32, SDL_PIXELFORMAT_RGBA32));
        int x = 0;
        for (const char* name : {"icon-winning", "icon", "icon-losing"}) {
            const Surface face = Render(DrawPose(figure, Find(name), palette), FACE, FACE);
            SDL_SetSurfaceBlendMode(face.get(), SDL_BLENDMODE_NONE);
            SDL_Rect place{x, 0, FACE, FACE};
            SDL_BlitSurface(face.get(), nullptr, sheet.get(), &place);
            x += FACE;
        }
        Save(*sheet, {0, 0, 3 * FACE, FACE}, folder / "faces.png");
    }

    const Palette palette;
    const fs::path folder; // for GIFs and faces
    Drawing figure;
};

}

int main(int count, char** words) {
    if (count != 5) {
        std::cerr << "gif ART DRAWING COLOUR FOLDER\n";
        return 2;
    }
    try {
        SingerMaker(words[1], words[2], words[4]).Make(words[3]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
