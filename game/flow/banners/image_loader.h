#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows a picture that lies on a server, and is hidden as long as there is none. Of two that were asked for, the later one
// is shown, whichever comes first.
class ImageLoader : public Component {
public:
    // ---- set in the scene
    Ref<Image> image;    // none: the one beside it
    Ref<Object> standIn; // seen in place of a picture that there isn't; may be missing

    // The file is where the picture is kept, below the player's data folder; empty: nowhere. From 1 hour on it is shown from
    // there, as long as downloads count as fresh.
    void LoadFromUrl(const std::string& address, const std::string& cacheFile, int cacheHours);
    void LoadFromUrlWithoutCache(const std::string& address) { LoadFromUrl(address, "", 0); }

protected:
    void Wake() override;

private:
    void Show(bool hasPicture);
    Routine Load(std::string address, std::string cacheFile, bool mayBeOld);

    Routine loading;

    FIELDS(ImageLoader, Component, image, standIn)
};

}
