#pragma once
#include "engine/scene/template.h"
#include "game/catalogue/song.h"

namespace turnsong {

// Brings the stages of songs to the device. So far all stages ship with the game.
class AssetDeliveryDownload {
public:
    static Routine CheckAndDownloadMap(SongPtr);          // afterwards GetMap has the stage, or there is none
    static std::shared_ptr<Template> GetMap(const Song&); // of the current difficulty, else the usual one
    static bool IsLoaded(const Song& song) { return GetMap(song) != nullptr; }
    static void UnloadAllCurrentAssets(const Song&) {} // those of other songs
};

}
