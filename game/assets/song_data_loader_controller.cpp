#include "game/assets/song_data_loader_controller.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/scene/scenes.h"

namespace turnsong {

void SongDataLoaderController::Wake() {
    if (ins) return object->Destroy();
    ins = this;
    The<Scenes>().Keep(*object);
}

void SongDataLoaderController::Step() { isDownloadedSongData = isDownloadedSongDataAds = true; }

REGISTER(SongDataLoaderController)

}
