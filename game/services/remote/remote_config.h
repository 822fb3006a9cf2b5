#pragma once
#include "engine/base/math.h"
#include "engine/base/signal.h"
#include "engine/scene/component.h"
#include "game/core/singleton.h"
#include <string>

namespace turnsong {
using namespace engine;

// Values that tune the game from afar: a text for each key. The last one of each key is kept in the settings, for a
// start without a network. The object "MULTI_CONFIG" among them replaces the values of the keys that it names.
//
// The component in the first scene fills GameConfig: when it wakes, from what is kept, and once more when
// fresh values have arrived.
class RemoteConfig : public TheOne<RemoteConfig> {
public:
    bool isLoad = false;         // fresh values are in place
    Signal<> onRemoteConfigLoad; // GameConfig was filled

    // A text that is missing, or isn't what is asked for, gives the default.
    static std::string GetRemoteString(const std::string& key, const std::string& otherwise = "");
    static int GetRemoteInt(const std::string& key, int otherwise);
    static float GetRemoteFloat(const std::string& key, float otherwise);
    static Color GetRemoteColor(const std::string& key, Color otherwise);

    static void LoadNewConfig(); // all fields of GameConfig that have a key

private:
    void Wake() override;
    void Step() override;

    FIELDS(RemoteConfig, Component)
};

}
