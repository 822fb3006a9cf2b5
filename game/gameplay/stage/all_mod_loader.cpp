#include "game/gameplay/stage/all_mod_loader.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "engine/store/read_ahead.h"
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/map_data.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

constexpr float curtainTime = 0.1f; // seconds to fade in, and to fade out

// Copies a stage without its scripted events. A song raises only those next to its AllModLoader.
static std::unique_ptr<Object> WithoutEvents(const Object& original) {
    auto stage = Clone(original);
    stage->name += "(Clone)";
    for (DataEventHandler* events : stage->GetAllBelow<DataEventHandler>(true)) events->DestroyNow();
    return stage;
}

void AllModLoader::BringFirstSingers() {
    const auto first = listMapId.empty() ? nullptr : The<Resources>().Find<Template>("maps/" + listMapId[0].mapId);
    if (!first || !first->object->Get<MapData>()) return;
    MapData& there = object->Add(WithoutEvents(*first->object))->Need<MapData>();
    MapData& song = object->Need<MapData>();
    song.myPlayer = there.myPlayer;
    song.opPlayer = there.opPlayer;
    song.girlFriendPlayer = there.girlFriendPlayer;
}

static void TellProgress(const std::string& mapId, float progress) {
    const std::string text = Format(Translate("Loading map {0} - progress {1}"), mapId, int(progress * 100));
    SceneLoading::Instance().ShowCustomLoadingText(text);
}

// Creates at most one stage a frame. Stages that can't be loaded are skipped.
Routine AllModLoader::LoadMaps(bool showLoading) {
    isLoadMapDone = false;
    const std::size_t end = currentMapIndex + std::size_t(std::max(mapPoolSize, 2));
    for (std::size_t i = currentMapIndex; i < std::min(listMapId.size(), end);) {
        TimingMap& entry = listMapId[i];
        if (!entry.map) {
            const ReadAhead files("maps/" + entry.mapId);
            for (bool isDone = false; !isDone; co_yield NextFrame()) {
                isDone = files.IsDone();
                if (showLoading) TellProgress(entry.mapId, files.Progress());
            }
            const auto original = The<Resources>().Find<Template>("maps/" + entry.mapId);
            if (!original || !original->object->Get<MapData>()) {
                LogError("There is no stage {} to wander to", entry.mapId);
                listMapId.erase(listMapId.begin() + std::ptrdiff_t(i));
                continue;
            }
            entry.map = object->parent->Add(WithoutEvents(*original->object));
            entry.map->SetActive(false);
            onStageCreated.Invoke(*entry.map);
            co_yield NextFrame();
        }
        ++i;
    }
    if (showLoading) SceneLoading::Instance().EndCustomLoadingText();
    isLoadMapDone = true;
}

// If the new stage has no judgement text of its own, the song keeps the current one. The new stage needs a player and
// an opponent, because those of the previous stage are destroyed with it.
void AllModLoader::SetCurrentMap() {
    if (currentMapIndex >= listMapId.size()) return;
    LogInfo("All mod load map {}", listMapId[currentMapIndex].mapId);
    Object& stage = *listMapId[currentMapIndex].map;
    stage.SetActive(true);
    MapData &song = object->Need<MapData>(), &now = stage.Need<MapData>();
    if (song.IsSwapped()) now.SwapCharacter();
    for (const CharacterType place : MapData::places) { // takes singers that the player has chosen to the new stage
        Character* singer = song.At(place).main.Get();
        if (singer && singer->characterResource) now.ReplaceSinger(place, *singer);
        if (const auto& main = now.At(place).main) main->object->SetActive(true); // the template may hide it
    }
    if (now.myPlayer) song.myPlayer = now.myPlayer;
    if (now.opPlayer) song.opPlayer = now.opPlayer;
    song.girlFriendPlayer = now.girlFriendPlayer;
    song.ShowCompanion();
    if (now.textScoreBonusEffect) song.textScoreBonusEffect = now.textScoreBonusEffect;
    song.tapEffect = now.tapEffect;
    song.listStartAnimation = now.listStartAnimation;
    song.listEndAnimation = now.listEndAnimation;
    song.listLoseAnimation = now.listLoseAnimation;
    song.animCustomGameOver = now.animCustomGameOver;
    for (Object* dancer : now.Dancers()) MusicController::ins->Add(dancer);
    song.onSingerChanged.Invoke();
}

void AllModLoader::Step() {
    const std::size_t next = currentMapIndex + 1;
    if (isSwitchingMap || !isLoadMapDone || next >= listMapId.size()) return;
    if (MusicController::ins->GetCurrentTimePlay() > listMapId[next].time) StartRoutine(SwitchToNextMap());
}

Routine AllModLoader::SwitchToNextMap() {
    isSwitchingMap = true;
    if (curtain) FadeTo(*curtain, 1, curtainTime);
    co_yield WaitSeconds(curtainTime);
    const Ref<Object> before = listMapId[currentMapIndex++].map;
    for (Object* dancer : before->Need<MapData>().Dancers()) MusicController::ins->Remove(dancer);
    SetCurrentMap();
    before->Destroy();
    if (curtain) FadeTo(*curtain, 0, curtainTime);
    isSwitchingMap = false;
    StartRoutine(LoadMaps(false));
}

REGISTER(TimingMap)
REGISTER(AllModLoader)

}
