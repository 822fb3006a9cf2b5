#include "game/gameplay/run/run_setup.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/resource_families.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

namespace {

// A player who plays their own music has picked this song for its notes and its stage, so other choices wait for the
// next song.
bool MayChoose(int what) {
    const int allowed = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    return !TheLevel().customAudioClip && (allowed == GameConfig::ENABLE_ALL || allowed == what);
}

// Loads the song whose stage or music the player has chosen for this run only. `chosen` stays null if there is no
// choice, or if it can't be loaded.
Routine TakeChoice(std::string prefix, SongPtr& chosen) {
    const std::string id = TheLevel().TakeOneTimeChoice(prefix);
    if (id.empty() || id == DefaultId(prefix)) co_return;
    const SongPtr song = TheLevel().FindSong(id);
    if (song) co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
    if (RunSetup::StageOf(song)) {
        chosen = song;
    } else {
        LogWarning("The chosen song {} has no stage", id);
        ToastManager::Instance().showToast(
            TextTranslator::Instance().GetCurrentLanguageText("text_3006", "Download failed"));
    }
}

std::shared_ptr<Template> TakePreloadedStage(const Song& song) {
    LevelController& level = *LevelController::ins;
    const bool isOfSong = level.mapPreloadId == song.id && level.gameDifficultMode == DifficultMode::normal;
    const auto stage = std::exchange(level.mapPreload, nullptr);
    level.mapPreloadId.clear();
    return isOfSong && stage && stage->object->Get<MapData>() ? stage : nullptr;
}

}

void StageUnderTest::ShowFilm() const {
    if (!film) return;
    if (stage->object->Need<MapData>().youtubeUrl.empty()) film->Destroy();
    else MoveLocalY(*film, -3.5f, 1).SetDelay(5);
}

std::shared_ptr<Template> RunSetup::StageOf(const SongPtr& song) {
    const auto stage = song ? AssetDeliveryDownload::GetMap(*song) : nullptr;
    if (!stage || stage->object->Get<MapData>()) return stage;
    LogError("{} has no MapData, so it is no stage", stage->name);
    return nullptr;
}

Routine RunSetup::Load(SongPtr ownSong, RunSetup& into) {
    into.song = ownSong;
    into.stage = TakePreloadedStage(*ownSong);
    if (!into.stage) {
        co_yield AssetDeliveryDownload::CheckAndDownloadMap(ownSong);
        into.stage = StageOf(ownSong);
    }
    if (!into.stage) co_return;
    const MapData& own = into.stage->object->Need<MapData>();
    into.music = own;
    if (StageUnderTest::ins) {
        into.stage = StageUnderTest::ins->stage;
        StageUnderTest::ins->ShowFilm();
        co_return;
    }

    SongPtr stageSong, heardSong;
    if (MayChoose(GameConfig::CUSTOM_MAP_ENABLE) && own.isAllowChangeCharacter) {
        co_yield TakeChoice(ItemKind::STAGE, stageSong);
    }
    const bool isEvent = TheLevel().gameMode == GameMode::EventMode; // events keep their own music
    if (MayChoose(GameConfig::CUSTOM_SONG_ENABLE) && TheLevel().CanCustomMusicSong() && !isEvent) {
        co_yield TakeChoice(ItemKind::MUSIC, heardSong);
    }
    if (stageSong) {
        into.ownStage = into.stage;
        into.stage = StageOf(stageSong);
    }
    TheLevel().isOtherMusic = heardSong != nullptr;
    if (heardSong) {
        into.song = heardSong;
        into.music = StageOf(heardSong)->object->Need<MapData>();
    }
}

REGISTER(StageUnderTest)

}
