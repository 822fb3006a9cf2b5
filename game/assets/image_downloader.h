#pragma once
#include "engine/base/signal.h"
#include "engine/draw/picture.h"

namespace engine {
class Image;
}

namespace turnsong {
using namespace engine;

// Fetches pictures and charts, and keeps them by name in a folder of their own. What was begun goes on when the scene
// changes.
class ImageDownloader {
public:
    // The type is "image" or "json". The callback hears whether the file is there now; an older one is replaced.
    static void download(std::string url, std::string name, std::string type, Callback<bool> callback);
    static void download(std::string url, std::string name, std::string type); // unless it is there already
    static void LoadImgFromURL(std::string url, Callback<std::shared_ptr<Picture>> callback); // none: it can't be had

    static bool isFileExist(const std::string& name);
    static std::shared_ptr<Picture> loadSprite(const std::string& name); // none: there is none, or it can't be read
    static bool loadImage(Image&, const std::string& name);
    static std::string loadText(const std::string& name); // or ""
    static bool writeText(const std::string& name, const std::string& text);
};

}
