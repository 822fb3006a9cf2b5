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
    std::string name;               // the trigger that shows it, such as "Idle" or "Sing0"
    std::string url;                // where to download the file
    std::shared_ptr<FilmFile> file; // used instead of `url` if the file comes with the game or in this asset's archive
    float speed = 1, scale = 1;
    float xOffset = 0, yOffset = 0;

    bool HasFile() const { return file || !url.empty(); }
    std::optional<std::filesystem::path> FindFile() const; // nullopt if it isn't downloaded yet
    // True if the file comes with the game, or was downloaded at most NUM_HOUR_EXPIRE_DOWNLOAD_DATA hours ago.
    bool IsFresh() const;

    FIELDS(GifAnimation, NoBase, name, url, file, speed, scale, xOffset, yOffset)
};

// A singer whose poses are GIFs. Players can build their own, which are stored as files in the player's data folder.
class CharacterGifData : public Asset {
public:
    std::string id;
    std::vector<GifAnimation> animations;
    std::vector<float> footPosition;                  // x and y, relative to the singer's object
    std::string health_icon_url, health_icon_die_url; // a sheet of two or three faces, and the face for losing
    std::shared_ptr<Picture> health_icon;             // a shipped sheet, used if health_icon_url is empty or fails
    bool is_boyfriend = false;                        // the images were drawn for the player's side
    std::vector<int> healthbar_colors, miss_colors;   // red, green and blue, 0 to 255
    std::vector<float> camera_position; // x and y of the point that the camera shows, relative to the singer's object
    float sing_duration = 0;            // in quarter beats, see Character::singDuration; 0 for the default
    float scale = 1, speed = 1;

    std::weak_ptr<const GifPoses> poses; // the decoded images, while a singer shows them

    static std::shared_ptr<CharacterGifData> Load(const std::string& id); // one that the player has built, or null
    static std::optional<std::string> TextOf(const std::string& id); // the text of its file, even if it isn't valid
    static std::shared_ptr<CharacterGifData> FromJson(const std::string& text); // throws if the text isn't valid
    std::string ToJson() const;
    bool Save() const; // false if the id isn't a plain file name, or the file can't be written

    const GifAnimation* Find(const std::string& animation) const; // null if it has no such pose
    Vec3 FootPosition() const;

    bool IsDownloaded() const; // the files of all poses are on the device, and fresh
    void DeleteDownloadedFiles() const;
    static void DeleteAllDownloads(); // deletes the files of all singers

    // Where the download from a URL is stored, in the player's data folder.
    static std::string PathOfDownload(const std::string& url);

    FIELDS(CharacterGifData, Asset, id, animations, footPosition, health_icon_url, health_icon_die_url, health_icon,
           is_boyfriend, healthbar_colors, miss_colors, camera_position, sing_duration, scale, speed)
};

// Implemented by a component that can show a CharacterGifData.
struct PlaysGifs {
    virtual ~PlaysGifs() = default;
    virtual void SetCharacterData(std::shared_ptr<CharacterGifData>) = 0;
};

}
