// Packs what players download:
//
//     pack assets ARCHIVE FOLDER...                       a stage or a singer: all assets below the folders
//     pack catalogue ARCHIVE GAME.json NEW.json FOLDER... the list of songs with new ones added, and the pictures below
//                                                         the folders
//     pack singers ARCHIVE LISTS NEW.json FOLDER...       the wardrobe's lists of singers with new ones added, and the
//                                                         pictures below the folders
//     pack picture DRAWING.svg PICTURE.png WIDTH HEIGHT   draws an SVG as a PNG, for banners
//
// The stages of new songs must already be packed, in the folder of the catalogue's archive.

#include "engine/base/json_tree.h"
#include "engine/base/text.h"
#include "engine/store/archive.h"
#include "workshop/pack/server.h"
#include <SDL_image.h>
#include <algorithm>
#include <fstream>
#include <iostream>
#include <span>

namespace fs = std::filesystem;
using engine::Json;
using engine::ReadFile;
using Entries = std::vector<engine::Archive::Entry>;

namespace {

constexpr double MEGABYTE = 1 << 20;
constexpr int MAX_PIXELS = 8192; // greatest width and height of a picture

// Lists all files below the folders, sorted within each folder. They are named by their paths relative to their folder.
// Singers come first, because the game takes the first file whose name contains a singer's id.
Entries Collect(std::span<const std::string> folders) {
    Entries all;
    for (const fs::path folder : folders) {
        Entries entries;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file()) entries.push_back({entry.path().lexically_relative(folder), entry.path()});
        std::ranges::sort(entries, {}, &engine::Archive::Entry::name);
        std::ranges::move(entries, std::back_inserter(all));
    }
    std::ranges::stable_partition(all, [](const auto& entry) { return entry.name.starts_with("characters/"); });
    return all;
}

[[noreturn]] void Fail(const fs::path& file, const std::string& what) {
    throw std::runtime_error(file.string() + ": " + what);
}

Json ReadTree(const fs::path& file) {
    const std::string text = ReadFile(file);
    try {
        return engine::ParseJson(text);
    } catch (const std::exception& error) {
        Fail(file, std::string("/: is no JSON: ") + error.what());
    }
}

// Reads a list of new songs or singers. Each must have an id.
Json ReadAdded(const fs::path& file) {
    Json added = ReadTree(file);
    if (!added.is_array()) Fail(file, "/: is no list");
    for (const auto& [index, row] : added.items())
        if (!row.is_object() || !row["id"].is_string()) Fail(file, "/" + index + "/id: a text is missing");
    return added;
}

Json MakeCatalogue(const fs::path& game, const fs::path& added, const fs::path& stages) {
    Json catalogue = ReadTree(game);
    const Json songs = ReadAdded(added);
    for (const auto& [index, row] : songs.items()) {
        Json song = row;
        const std::string id = song["id"];
        if (!fs::exists(stages / id))
            Fail(added, "/" + index + "/id: there is no packed stage " + (stages / id).string());
        song["isIncludeInBuild"] = false;
        song["bundleFileSize"] = std::round(double(fs::file_size(stages / id)) / MEGABYTE * 10) / 10;
        song["songUrlCollection"]["songUrls"] = {{{"difficultMode", "normal"}, {"assetUrl", SERVER + ("/" + id)}}};
        catalogue["listSong"].push_back(song);
        catalogue["listNewSongsID"].push_back(id);
    }
    return catalogue;
}

void PackList(const fs::path& archive, const std::string& name, const Json& list, Entries pictures) {
    const engine::TemporaryFolder aside;
    if (!(std::ofstream(aside / "list") << list.dump()).flush()) throw std::runtime_error("can't write " + name);
    pictures.push_back({name, aside / "list"});
    engine::Archive::Write(archive, pictures);
}

void DrawPicture(const std::string& drawing, const std::string& picture, int width, int height) {
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> stream(SDL_RWFromFile(drawing.c_str(), "rb"), SDL_RWclose);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> drawn(
        stream ? IMG_LoadSizedSVG_RW(stream.get(), width, height) : nullptr, SDL_FreeSurface);
    if (!drawn || IMG_SavePNG(drawn.get(), picture.c_str()) != 0)
        throw std::runtime_error("can't draw " + picture + ": " + SDL_GetError());
}

int ReadPixels(const std::string& text) {
    const auto pixels = engine::ReadInteger(text);
    if (!pixels || *pixels < 1 || *pixels > MAX_PIXELS)
        throw std::runtime_error("\"" + text + "\" is no number of pixels from 1 to " + std::to_string(MAX_PIXELS));
    return int(*pixels);
}

Json MakeSingers(const fs::path& lists, const fs::path& added) {
    Json all;
    for (const std::string list : {"boyfriends", "girlfriends", "opponents"})
        all[list] = ReadTree(lists / (list + ".json"));
    const Json singers = ReadAdded(added);
    for (const auto& [index, row] : singers.items()) {
        Json singer = row;
        const Json places = singer["places"];
        if (places.empty()) Fail(added, "/" + index + "/places: a list of singers is missing");
        singer.erase("places");
        singer["cloudAssetUrl"] = SERVER + ("/" + singer["id"].get<std::string>());
        for (const Json& place : places) {
            if (!place.is_string() || !all.contains(place.get<std::string>()))
                Fail(added, "/" + index + "/places: there is no list " + place.dump());
            all[place.get<std::string>()]["collection"].push_back(singer);
        }
    }
    all["type"] = "ResourceManager";
    return all;
}

}

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        if (words.size() >= 3 && words[0] == "assets") {
            engine::Archive::Write(words[1], Collect(std::span(words).subspan(2)));
        } else if (words.size() >= 4 && words[0] == "catalogue") {
            const fs::path archive = words[1];
            PackList(archive, "SongData.asset.json", MakeCatalogue(words[2], words[3], archive.parent_path()),
                     Collect(std::span(words).subspan(4)));
        } else if (words.size() >= 4 && words[0] == "singers") {
            PackList(words[1], "resourceManager.json", MakeSingers(words[2], words[3]),
                     Collect(std::span(words).subspan(4)));
        } else if (words.size() == 5 && words[0] == "picture") {
            DrawPicture(words[1], words[2], ReadPixels(words[3]), ReadPixels(words[4]));
        } else {
            std::cerr << "pack assets ARCHIVE FOLDER...\npack catalogue ARCHIVE GAME.json NEW.json FOLDER...\n"
                         "pack singers ARCHIVE LISTS NEW.json FOLDER...\n"
                         "pack picture DRAWING.svg PICTURE.png WIDTH HEIGHT\n";
            return 2;
        }
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
