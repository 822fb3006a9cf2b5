// Packs what players fetch:
//
//     pack assets ARCHIVE FOLDER...                       a stage or a singer: all assets below the folders
//     pack catalogue ARCHIVE GAME.json NEW.json FOLDER... the game's songs and new ones, whose packed stages lie beside
//                                                         the archive, with the pictures below the folders
//     pack singers ARCHIVE LISTS NEW.json FOLDER...       the game's lists of singers to wear, and new ones in them
//     pack picture DRAWING.svg PICTURE.png WIDTH HEIGHT   as banners have it

#include "engine/base/json_tree.h"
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

// Named by their paths from their folder, in order.
Entries Collect(std::span<const std::string> folders) {
    Entries all;
    for (const fs::path folder : folders) {
        Entries entries;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file()) entries.push_back({entry.path().lexically_relative(folder), entry.path()});
        std::ranges::sort(entries, {}, &engine::Archive::Entry::name);
        std::ranges::move(entries, std::back_inserter(all));
    }
    return all;
}

Json MakeCatalogue(const fs::path& game, const fs::path& added, const fs::path& stages) {
    Json catalogue = Json::parse(ReadFile(game));
    for (Json song : Json::parse(ReadFile(added))) {
        const std::string id = song["id"];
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

Json MakeSingers(const fs::path& lists, const fs::path& added) {
    Json all = {{"type", "ResourceManager"}};
    for (const char* place : {"boyfriends", "girlfriends", "opponents"}) {
        all[place] = Json::parse(ReadFile(lists / (std::string(place) + ".json")));
        for (Json singer : Json::parse(ReadFile(added))) {
            const Json places = singer["places"];
            if (std::ranges::find(places, Json(place)) == places.end()) continue;
            singer.erase("places");
            singer["cloudAssetUrl"] = SERVER + ("/" + singer["id"].get<std::string>());
            all[place]["collection"].push_back(singer);
        }
    }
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
            DrawPicture(words[1], words[2], std::stoi(words[3]), std::stoi(words[4]));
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
