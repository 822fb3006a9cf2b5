#include "game/catalogue/song_data_unit_test.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"
#include "engine/store/text_asset.h"

namespace turnsong {

REGISTER(SongDataUnitTest)

void SongDataUnitTest::Start() {
    Resources& resources = The<Resources>();
    for (const SongPtr& song : songData->listSong) {
        if (song->isIncludeInBuild && !resources.Find<Template>("maps/" + song->id))
            LogError("Thieu map trong build {}", song->id);
        const auto chart = resources.Find<TextAsset>("Level/" + song->GetFileId());
        if (!chart || chart->text.empty()) LogError("Thieu level trong build {}", song->id);
    }
    LogInfo("Hoan thanh unit test songData");
}

}
