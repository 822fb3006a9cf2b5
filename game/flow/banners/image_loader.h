#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows a picture that lies on a server, and is hidden as long as there is none. Of two that were asked for, the later one
// is shown, whichever comes first.
class ImageLoader : public Component {
public:
    Ref<Image> image; // set in the scene; none: the one beside it

    // The file is where the picture is kept, below the player's data folder; empty: nowhere. From 1 hour on it is shown from
    // there, as long as downloads count as fresh.
    void LoadFromUrl(const std::string& address, const std::string& cacheFile, int cacheHours);
    void LoadFromUrlWithoutCache(const std::string& address) { LoadFromUrl(address, "", 0); }

protected:
    void Wake() override;

private:
    Routine Load(std::string address, std::string cacheFile, bool mayBeOld);

    Routine loading;

    FIELDS(ImageLoader, Component, image)
};

}
