#pragma once
#include "engine/base/asset.h"
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class FilmFile;
class Picture;
}

namespace turnsong {
using namespace engine;

struct GifPoses;

// One pose of a singer, as an animated GIF.
class GifAnimation {
public:
    std::string name;               // of the trigger that shows it: "Idle", "Sing0"
    std::string url;                // of the file at a server
    std::shared_ptr<FilmFile> file; // instead: it ships with the game, or with the record's own archive
    float speed = 1, scale = 1;
    float xOffset = 0, yOffset = 0;

    bool HasFile() const { return file || !url.empty(); }
    std::optional<std::filesystem::path> FindFile() const; // none: it has to be fetched

    FIELDS(GifAnimation, NoBase, name, url, file, speed, scale, xOffset, yOffset)
};

// A singer whose poses are GIFs. Players can build their own: each is a file in the player's data folder.
class CharacterGifData : public Asset {
public:
    std::string id;
    std::vector<GifAnimation> animations;
    std::vector<float> footPosition;                  // x and y, as in all places here
    std::string health_icon_url, health_icon_die_url; // a sheet of two or three faces; another one for losing
    std::shared_ptr<Picture> health_icon;             // instead: a sheet that ships with the game
    bool is_boyfriend = false;                        // drawn for the player's side
    std::vector<int> healthbar_colors, miss_colors;   // red, green and blue, to 255
    std::vector<float> camera_position;
    float sing_duration = 0; // 0: the usual one
    float scale = 1, speed = 1;

    std::weak_ptr<const GifPoses> poses; // while a singer shows them; see gif_poses.h

    static std::shared_ptr<CharacterGifData> Load(const std::string& id); // that a player has built; none: there is none
    static std::optional<std::string> TextOf(const std::string& id);      // of his file, also if it is no record
    static std::shared_ptr<CharacterGifData> FromJson(const std::string& text); // throws what can't be read
    std::string ToJson() const;
    bool Save() const; // false: the id is no file's name, or the disk is full

    const GifAnimation* Find(const std::string& animation) const; // none: it has no such pose
    Vec3 FootPosition() const;

    bool IsDownloaded() const; // all poses are on the device
    void DeleteDownloadedFiles() const;
    static void DeleteAllDownloads(); // of all singers

    // Where a file that was fetched from an address lies, in the player's data folder.
    static std::string PathOfDownload(const std::string& url);

    FIELDS(CharacterGifData, Asset, id, animations, footPosition, health_icon_url, health_icon_die_url, health_icon,
           is_boyfriend, healthbar_colors, miss_colors, camera_position, sing_duration, scale, speed)
};

// What a template carries that can play them.
struct PlaysGifs {
    virtual ~PlaysGifs() = default;
    virtual void SetCharacterData(std::shared_ptr<CharacterGifData>) = 0;
};

}
