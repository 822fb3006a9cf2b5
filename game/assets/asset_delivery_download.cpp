#include "game/assets/asset_delivery_download.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"

namespace turnsong {

Routine AssetDeliveryDownload::CheckAndDownloadMap(SongPtr) { co_return; }

std::shared_ptr<Template> AssetDeliveryDownload::GetMap(const Song& song) {
    const std::string path = "maps/" + song.id;
    auto stage = The<Resources>().Find<Template>(path + LevelController::ins->gameDifficultyText());
    return stage ? stage : The<Resources>().Find<Template>(path);
}

}
