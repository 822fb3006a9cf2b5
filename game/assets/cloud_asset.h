#pragma once
#include "engine/scene/component.h"
#include <string>

namespace turnsong {
using namespace engine;

// An item of a collection, such as a singer, a note skin or a health bar. It ships with the game or is downloaded.
class ICloudAsset {
public:
    virtual ~ICloudAsset() = default;

    virtual std::string Id() const = 0;
    virtual std::string Title() const = 0;         // in English
    virtual std::string CloudAssetUrl() const = 0; // empty if it ships with the game

    // Yields an AssetLoadResult or an AssetLoadFailed at the end. Routines that it waits for run on the host.
    virtual Routine LoadModel(Ref<Component> host) = 0;
};

}
