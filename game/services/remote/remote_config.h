#pragma once
#include "engine/base/math.h"
#include "engine/base/signal.h"
#include "engine/scene/component.h"
#include "game/core/singleton.h"
#include <string>

namespace turnsong {
using namespace engine;

// Remote values that tune the game: a text for each key. The last value of each key is saved in the settings, for a
// start without a network. The value of "MULTI_CONFIG" is a JSON object with values that override those of other keys.
//
// The component in the first scene fills GameConfig twice: with the saved values when it wakes, and again when fresh
// values have arrived.
class RemoteConfig : public TheOne<RemoteConfig> {
public:
    bool isLoad = false;         // fresh values have been loaded
    Signal<> onRemoteConfigLoad; // called after GameConfig was filled

    // These return the default if the value is missing or can't be read as this type.
    static std::string GetRemoteString(const std::string& key, const std::string& otherwise = "");
    static int GetRemoteInt(const std::string& key, int otherwise);
    static float GetRemoteFloat(const std::string& key, float otherwise);
    static Color GetRemoteColor(const std::string& key, Color otherwise);

    static void LoadNewConfig(); // fills all fields of GameConfig that have a remote key

private:
    void Wake() override;
    void Step() override;

    FIELDS(RemoteConfig, Component)
};

}
