#pragma once
#include "engine/base/signal.h"
#include "engine/draw/picture.h"

namespace engine {
class Image;
}

namespace turnsong {
using namespace engine;

// Downloads images and charts, and stores them by name in a folder of their own. Downloads continue when the scene
// changes.
class ImageDownloader {
public:
    // The type is "image" or "json". The callback gets whether the file was saved. An older file is replaced.
    static void download(std::string url, std::string name, std::string type, Callback<bool> callback);
    static void download(std::string url, std::string name, std::string type); // only if the file doesn't exist yet
    static void LoadImgFromURL(std::string url, Callback<std::shared_ptr<Picture>> callback); // null if it fails

    static bool isFileExist(const std::string& name);
    static std::shared_ptr<Picture> loadSprite(const std::string& name); // null if it is missing or can't be read
    static bool loadImage(Image&, const std::string& name);
    static std::string loadText(const std::string& name); // "" if there is none
    static bool writeText(const std::string& name, const std::string& text);
};

}
