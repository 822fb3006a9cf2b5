#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows an image from a server. Hides its object if there is none. If several are requested, only the last one is
// shown, in whatever order they arrive.
class ImageLoader : public Component {
public:
    // ---- set in the scene
    Ref<Image> image;    // if null, the Image of this object
    Ref<Image> rawImage; // a second place that shows the same image; may be missing
    Ref<Object> standIn; // shown instead if there is no image; may be missing

    // `cacheFile` is where the image is stored, relative to the player's data folder. If it is empty, the image isn't
    // stored. If `cacheHours` is 0, the image is always requested. Otherwise, whatever the number, a stored image is
    // used until it is NUM_HOUR_EXPIRE_SONGDATA hours old.
    void LoadFromUrl(const std::string& address, const std::string& cacheFile, int cacheHours);
    void LoadFromUrlWithoutCache(const std::string& address) { LoadFromUrl(address, "", 0); }

protected:
    void Wake() override;

private:
    void Show(bool hasPicture);
    void SetPicture(const std::shared_ptr<Picture>&);
    Routine Load(std::string address, std::string cacheFile, bool mayBeOld);

    Routine loading;

    FIELDS(ImageLoader, Component, image, rawImage, standIn)
};

}
