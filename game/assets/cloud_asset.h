#pragma once
#include "engine/scene/component.h"
#include <string>

namespace turnsong {
using namespace engine;

// What a collection lists and the content server may have: a singer, a note skin, a health bar.
class ICloudAsset {
public:
    virtual ~ICloudAsset() = default;

    virtual std::string Id() const = 0;
    virtual std::string Title() const = 0;         // in English
    virtual std::string CloudAssetUrl() const = 0; // empty: it ships with the game

    // Its values end with an AssetLoadResult or an AssetLoadFailed. What it waits for runs on the host.
    virtual Routine LoadModel(Ref<Component> host) = 0;
};

}
