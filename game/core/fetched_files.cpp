#include "game/core/fetched_files.h"
#include "engine/base/service.h"
#include "engine/store/files.h"

namespace turnsong {

std::string FetchedFiles::Clear() {
    std::string left;
    for (const char* folder : {CATALOGUES, SONGS, THINGS, PICTURES, BANNERS, SINGERS})
        if (!engine::The<engine::Files>().Delete(folder)) left += (left.empty() ? "" : ", ") + std::string(folder);
    return left;
}

}
