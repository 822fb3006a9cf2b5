#include "game/core/download_folders.h"
#include "engine/base/service.h"
#include "engine/store/files.h"

namespace turnsong {

std::string DownloadFolders::Clear() {
    std::string left;
    for (const char* folder : {CATALOGUES, SONGS, COSMETICS, PICTURES, BANNERS, SINGERS})
        if (!engine::The<engine::Files>().Delete(folder)) left += (left.empty() ? "" : ", ") + std::string(folder);
    return left;
}

}
