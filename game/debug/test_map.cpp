#include "game/debug/test_map.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/gameplay/run/run_setup.h"

namespace turnsong {

void TestMap::Wake() {
    ins = this;
    if (testSong.empty() && !mapData)
        for (MapData* stage : object->game->FindAll<MapData>())
            if (!mapData && stage->object->IsActive()) mapData = stage;
    if (!mapData) return;
    // A run destroys its stage, so each one gets a copy of this template.
    auto stage = std::make_shared<Template>();
    stage->object = Clone(*mapData->object);
    stage->object->SetActive(true);
    if (StageUnderTest::ins) StageUnderTest::ins->object->Destroy();
    auto& test = *object->game->root.AddNew("stage under test")->Add<StageUnderTest>(); // outlives this scene
    test.stage = stage;
    if (youtubeVideoPlayer) {
        test.film = youtubeVideoPlayer->object;
        test.film->SetParent(test.object);
    }
    if (testSong.empty()) mapData->object->SetActive(false);
}

void TestMap::Start() {
    if (!difficulties) return;
    const Callback<int> choose(this, [this](int index) { gameDifficultMode = DifficultMode((index + 1) % 4); });
    difficulties->onNextAction = difficulties->onPreviousAction = choose;
}

void TestMap::Test(std::string songId) {
    const SongPtr song = TheLevel().GetSong(songId);
    if (!song) return LogWarning("There is no song {}", songId);
    EnterSong({.song = song,
               .mode = TheLevel().gameMode,
               .play = {.ownDifficulty = gameDifficultMode},
               .isContinueGame = true,
               .isShowShortAds = true});
}

void TestMap::TestTyped() {
    if (songField) Test(std::string(Trim(songField->text)));
}

// ---- checks

static bool IsNamedAfter(const Sound& clip, const std::string& stage) {
    const std::string name = clip.name.substr(clip.name.rfind('/') + 1);
    return ToLower(stage).find(ToLower(name.substr(0, name.find('_')))) != std::string::npos;
}

void MapDataUnitTest::TestAllMusicFileInMapData() {
    LogInfo("TestAllMusicFileInMapData");
    if (listMap.empty())
        for (MapData* stage : object->game->FindAll<MapData>(true)) listMap.push_back(stage);
    for (const auto& stage : listMap) {
        if (!stage) continue;
        const std::string& name = stage->object->name;
        const bool isLeftToSong = LevelController::ins && LevelController::ins->GetSong(name);
        if (!stage->musicInst && !isLeftToSong) LogError("Chua gan file nhac cho map {}", name);
        if (stage->musicInst && !IsNamedAfter(*stage->musicInst, name))
            LogError("File nhac inst gan vao map bi sai ten {}", name);
        if (stage->musicVoice && !IsNamedAfter(*stage->musicVoice, name))
            LogError("File nhac voice gan vao map bi sai ten {}", name);
    }
}

REGISTER(TestMap)
REGISTER(MapDataUnitTest)

}
