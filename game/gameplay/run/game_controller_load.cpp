// Puts a song on its stage.
#include "engine/base/log.h"
#include "engine/base/memory.h"
#include "engine/ui/pictures_ahead.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/music/youtube_video_player.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/laid_notes.h"
#include "game/gameplay/run/music_time_bar.h"
#include "game/gameplay/run/song_setting.h"
#include "game/gameplay/run/tutorial_controller.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/stage_triggers.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/show_animation.h"
#include <set>

namespace turnsong {

constexpr float startZoom = 1.4f;      // of the stage when a song begins
constexpr float startZoomBeats = 2.5f; // in which it goes back
constexpr float leastCameraSize = 3.5f, mostCameraSize = 10;
constexpr float largestStage = 1.08f; // of its own size
constexpr float wideStageDrop = 0.3f; // of the height that a wide screen lacks
constexpr float guestFaceSize = 0.5f; // of the usual size: as large as the health bar shows faces

void GameController::initGame(SongPtr song) {
    if (TutorialController::IsGiven()) object->Add<TutorialController>();
    StartRoutine(WatchLoad(StartRoutine(LoadLevelRoutine(song))));
}

// A load that ends without a level is told to the player, whatever went wrong.
Routine GameController::WatchLoad(Routine load) {
    co_yield load;
    if (!isLevelLoaded) Fail(Translate("This song can't be played: something is wrong with its files."));
}

// In seconds since the player chose the song.
static void LogLoadTime(std::string_view part) {
    DebugLog::Log("Load time {} : {}", part, The<Clock>().Real() - TheLevel().timeStartLoadGame);
}

static const Object& SceneOf(const Object& part) { return part.parent->parent ? SceneOf(*part.parent) : part; }

static Routine MakePictures(PicturesAhead pictures) {
    while (!pictures.Make()) co_yield NextFrame();
}

// Of the stage as it is first seen. In memory nobody waits for pictures, and most runs there draw no frame at all.
static PicturesAhead FirstPictures(const Object& part) {
    PicturesAhead pictures;
    if (!The<Renderer>().IsUnseen()) pictures.FindShown(SceneOf(part));
    return pictures;
}

static std::set<std::shared_ptr<Picture>> FacesOf(const Character& singer) {
    return {singer.icon, singer.iconDie, singer.iconFull};
}

// Only who stands at a place from the beginning talks, and shows a larger face then. There are many guests.
static void KeepGuestsFacesSmall(PicturesAhead& pictures, MapData& stage) {
    std::set<std::shared_ptr<Picture>> ofGuests, ofTalkers;
    for (const CharacterType place : MapData::places) {
        const MapData::Side side = stage.At(place);
        if (side.main) ofTalkers.merge(FacesOf(*side.main));
        for (const auto& guest : side.others)
            if (guest) ofGuests.merge(FacesOf(*guest));
    }
    const float most = guestFaceSize * The<Renderer>().UsualScale();
    for (auto& [picture, scale] : pictures.pictures)
        if (ofGuests.contains(picture) && !ofTalkers.contains(picture)) scale = std::min(scale, most);
}

// All that the song can show: later nothing may be missing or waited for.
static Routine MakeAllPictures(Ref<MapData> stage) {
    if (The<Renderer>().IsUnseen()) co_return;
    co_yield NextFrame(); // to look for them takes long enough
    PicturesAhead pictures;
    pictures.Find(SceneOf(*stage->object));
    KeepGuestsFacesSmall(pictures, *stage);
    co_yield MakePictures(std::move(pictures));
}

Routine GameController::LoadLevelRoutine(SongPtr song) {
    SongSetting setting;
    co_yield SongSetting::Load(song, setting);
    LogLoadTime("CheckAndDownloadMap in game");
    if (!setting.stage) {
        OnDownloadSongFailed(*song);
        co_return;
    }
    co_yield Outfit::Load(this, setting.stage->object->Get<MapData>()->isAllowChangeCharacter, outfit);
    PlaceStage(setting);
    LogLoadTime("mapdata");
    if (const auto own = AssetDeliveryDownload::GetMapAssetFromBundle(*song, song->StartAnimationObjectId))
        opening = Instantiate(*own->object, mapData->object->parent);
    if (const Ref<AllModLoader> stages = mapData->object->Get<AllModLoader>()) {
        co_yield Until{[stages] { return stages->isLoadMapDone; }};
        stages->SetCurrentMap();
    }
    for (const CharacterType place : MapData::places) {
        if (Character* chosen = outfit.singers[std::size_t(place)].Get()) mapData->TakeCharacter(place, *chosen);
        co_yield LoadCharacterRoutine(place);
    }
    mapData->ShowCompanion();
    LogLoadTime("character");
    const auto& look = outfit.healthBar ? outfit.healthBar : mapData->healthBarCustom;
    if (healthBar && look) TakeHealthBar(*look);
    co_yield MakePictures(FirstPictures(*object));
    LoadingScreen::Hide(); // all that is seen is there; the music may still be on its way

    StartIntroAnimations();
    if (!show.IsRunning()) StopMusicAndRestart();
    ApplySwapCharacter();
    co_yield PrepareLevelRoutine(setting.song);
}

// The stage's film runs with the music, or is the music. A stage can do without one that isn't there, or that would be
// waited for although it is switched off.
static void TakeFilm(MusicController& music, const MapData& stage) {
    const VideoPlayer* film = stage.videoPlayer.Get();
    auto* player = film ? film->object->Get<YoutubeVideoPlayer>() : nullptr;
    const bool isOfGame = film && !film->file && !film->source.empty() && film->source.find("://") == std::string::npos;
    const bool isMissing = isOfGame && !The<Resources>().Find<FilmFile>(film->source);
    if (isMissing || (player && !film->object->IsActiveInTree())) {
        LogInfo("{} goes without its film {}", stage.object->name, film->source);
        if (player) std::exchange(player, nullptr)->Destroy();
        stage.videoPlayer->Destroy();
    }
    if (player) music.musicPlayer = player;
    music.stageVideo = player ? nullptr : stage.videoPlayer;
    if (music.stageVideo) music.stageVideo->Prepare();
}

// As they are seen in the middle of the stage, wherever the view is now.
static void PlaceAtEdges(const MapData& stage, Object* background) {
    const Vec3 aside = background ? std::exchange(background->position, Vec3()) : Vec3();
    for (auto* placed : stage.object->GetAllBelow<WorldObjectPositionController>(true)) placed->OnUpdatePosition();
    if (background) background->position = aside;
}

Routine GameController::PrepareLevelRoutine(SongPtr heard) {
    isDataSwap = heard->isDataSwap;
    musicController->Init(*heard, *mapData);
    TakeFilm(*musicController, *mapData);
    voices.Begin(*mapData, *musicController);
    musicController->LoadMusic(*mapData);
    if (TheLevel().isOtherMusic) LeaveOutLaidNotes(*musicController->levelData, mapData->noteMappingData.get());
    if (HasLanes() && TheLevel().isSwapCharacter && !HasPlayerNotes()) // a beatmap has none for the opponent
        co_return Fail(Translate("There are no notes for this side"));
    musicController->levelData->CalculateOffsetSortingOrderForEachNote(GetStartSpeed());
    focusInterval = GameConfig::NUM_BPM_CHANGE_FOCUS_CHARACTER * 60.0f / musicController->bpm;

    co_yield SetupTapAreasRoutine();
    ArrangeLines();
    FitCamerasToScreen();
    PlaceAtEdges(*mapData, background.Get());
    AddTick(*mapData);
    ResetPlayState();
    PrewarmPools();
    ApplyDifficultyConfig();
    if (healthBar) {
        healthBar->onDie.Set(this, [this] { PreGameOver(); });
        healthBar->Reset(*mapData, tuning.maxHealth);
    }
    TakeTimeBar();
    if (gameUI) gameUI->UpdateScoreInfo();
    EmptyHook();
    co_yield MakeAllPictures(mapData);
    LogLoadTime("all level");
    isLevelLoaded = true;
    StartRoutine(PrepareFilms(mapData));
}

std::shared_ptr<MatchRecorder> GameController::CreateMatchRecorder(const Song& song) const {
    return std::make_shared<MatchRecorder>(song.id, song.week, song.weekId, LevelController::ins->gameDifficultMode);
}

// ---- the stage

void GameController::PlaceStage(const SongSetting& setting) {
    Object* place = background ? background.Get() : object;
    MapData& stage = *Instantiate(*setting.stage->object, place)->Get<MapData>();
    static_cast<StageMusic&>(stage) = setting.music;
    isUseCustomMap = setting.ownStage != nullptr;
    if (setting.ownStage) {
        auto own = Clone(*setting.ownStage->object);
        own->SetActive(false);
        Object* ownStage = place->Add(std::move(own));
        if (auto* wandering = ownStage->Get<AllModLoader>()) wandering->BringFirstSingers();
        stage.TakeSong(*ownStage->Get<MapData>());
        ownStage->DestroyNow();
    }
    TakeStage(stage);
}

void GameController::TakeStage(MapData& stage) {
    mapData = &stage;
    mapBaseScale = stage.object->scale.x;
    stage.accuracy = GetAccuracy();
    if (healthBar) stage.healthShare = healthBar->Share();
    show.script = "maps/" + songID + "Dialogue";
    stage.onSingerChanged.Add(this, [this] {
        if (healthBar) healthBar->UpdateBar();
    });
    if (!stage.textScoreBonusEffect) stage.textScoreBonusEffect = defaultTextScoreBonusEffect;
    if (const auto& text = stage.textScoreBonusEffect) {
        bonusTextPosition = text->object->position;
        bonusTextScale = text->object->scale;
    }
    if (outfit.countDown) stage.introAsset = outfit.countDown->object->Get<IntroData>();
    if (stage.animCustomGameOver && background) // which moves with whoever is looked at
        stage.animCustomGameOver->object->SetParent(background->parent);
    OnMapLoaded();
}

void GameController::StartIntroAnimations() {
    const bool isShown = LevelController::ins->IsStoryMode() || TutorialController::IsGiven() ||
                         GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY != 0;
    if (!isShown) ClearStartEndAnimations();
    if (opening) mapData->listStartAnimation = {opening};
    if (mapData->listStartAnimation.empty()) return;
    if (gameUI) gameUI->StartAnimation();
    AudioManager2::Instance().PlayBGMusicTemp(mapData->backgroundMusicStart);
    show.Begin(*this, mapData->listStartAnimation, 0, [this] {
        if (gameUI) gameUI->EndAnimation(); // nothing is left to skip
        StopMusicAndRestart();
    });
}

void GameController::ClearStartEndAnimations() {
    mapData->listStartAnimation.clear();
    mapData->listEndAnimation.clear();
    mapData->listLoseAnimation.clear();
}

Routine GameController::LoadCharacterRoutine(CharacterType place) {
    const MapData::Characters singers = mapData->At(place).others;
    for (const auto& singer : singers) {
        if (singer && !singer->IsLoaded()) co_yield singer->LoadCharacterResource();
        if (singer) singer->Prepare(); // whoever comes later has his poses by now, too
    }
}

void GameController::ApplySwapCharacter() {
    if (LevelController::ins->isSwapCharacter) mapData->SwapCharacter();
}

void GameController::AddTick(const MapData& stage) {
    for (Object* one : stage.Dancers()) musicController->Add(one);
}

void GameController::RemoveTick(const MapData& stage) {
    for (Object* one : stage.Dancers()) musicController->Remove(one);
}

void GameController::ApplyDifficultyConfig() {
    tuning = mapData->mapDataConfig.Of(LevelController::ins->gameDifficultMode);
    ResetHpReduceWhenMissNote();
    ResetHPReduceWhenPressWrongNote();
    hpBonusByLongNoteRatio = GameConfig::HP_BONUS_BY_LONG_NOTE_RATIO;
    const MapConfig config = mapData->mapDataConfigV2.GetCurrentConfig();
    if (config.enemyDamage != -1) mapData->enemyDamage = config.enemyDamage;
    if (config.minHPRemainWhenEnemyDamage != -1)
        mapData->minHPRemainWhenEnemyDamage = config.minHPRemainWhenEnemyDamage;
}

// ---- health and time

// Of what moves in, where it will stand.
static Vec2 HomeOf(const Object& part) {
    const auto* moves = part.Get<ShowAnimation>();
    return moves ? moves->DefaultPosition : part.Get<RectArea>()->anchoredPosition;
}

// The next one takes the place and the order of the usual one, and all who know that one know it.
static Object& Exchange(Object& usual, const Template& look) {
    Object& next = *Instantiate(*look.object, usual.parent);
    next.name = usual.name;
    next.scale = usual.scale;
    next.SetIndex(usual.Index());
    RectArea* place = next.Get<RectArea>();
    const RectArea* usualPlace = usual.Get<RectArea>();
    if (place && usualPlace) {
        place->anchorMin = usualPlace->anchorMin;
        place->anchorMax = usualPlace->anchorMax;
        place->anchoredPosition = HomeOf(usual);
        if (auto* moves = next.Get<ShowAnimation>()) {
            moves->DefaultPosition = place->anchoredPosition;
            if (const auto* before = usual.Get<ShowAnimation>()) moves->showAnimType = before->showAnimType;
        }
    }
    next.SetActive(false); // what moves in begins anew from here
    next.SetActive(usual.IsActive());
    TakeOverLinks(usual.game->root, usual, next);
    usual.Destroy();
    return next;
}

void GameController::TakeHealthBar(const Template& look) { Exchange(*healthBar->object, look); }

// A stage can have one of its own, and a health bar can tell where it belongs.
void GameController::TakeTimeBar() {
    MusicTimeBar* usual = gameUI ? gameUI->object->GetBelow<MusicTimeBar>(true) : nullptr;
    if (!usual) return;
    // Kept there, its letters would be made as large as if they stood on the stage.
    const auto own = std::exchange(mapData->timeBarCustom, {});
    const Object& bar = own ? Exchange(*usual->object, *own) : *usual->object;
    if (!healthBar || !healthBar->timeBarTransformPosition) return;
    RectArea& place = *bar.Get<RectArea>();
    const RectArea& health = *healthBar->object->Get<RectArea>();
    place.anchorMin = health.anchorMin;
    place.anchorMax = health.anchorMax;
    place.anchoredPosition = HomeOf(*health.object) + healthBar->timeBarTransformPosition->anchoredPosition;
}

// ---- the screen

// On a taller screen both cameras see the same width as the scene was laid out for, and more height. On a wide one the
// stage lies lower, so that its singers don't stand behind what is read above them.
void GameController::FitCamerasTo(float aspect, float zoomOut) {
    isFitted = true;
    const Vec2 view = mainCamera->WorldView().Size();
    const float factor = aspect / (view.x / view.y);
    if (mapCamera) {
        The<Tweens>().Kill(mapCamera.Get()); // a zoom would lead back to the size before
        mapCameraSize = mapCamera->size = authoredMapCameraSize * factor;
        mapCamera->object->position.y = std::max(0.0f, leastCameraSize - authoredCameraSize * factor) * wideStageDrop;
    }
    SetMainCameraSize(std::clamp(authoredCameraSize * factor, leastCameraSize, mostCameraSize) * zoomOut);
}

void GameController::SetMainCameraSize(float size) {
    The<Tweens>().Kill(mainCamera.Get());
    mainCamera->size = size;
    LoadTapAreaPositionConfig(); // a banner takes another part of the view
    const float ratio = size / authoredCameraSize;
    OnScreenSizeChange(ratio / std::exchange(screenSizeRatio, ratio));
}

// The window has another shape while the song goes on, or waits for its last pictures.
void GameController::OnResize() {
    if (!isFitted) return;
    FitCamerasToScreen();
    PlaceAtEdges(*mapData, background.Get());
    PlaceLaneKeys();
    PlaceNotes();
}

// On a taller screen it grows as far as its singers keep their arms on the screen.
static float StageSize(float screenSizeRatio) { return std::min(screenSizeRatio, largestStage); }

void GameController::OnScreenSizeChange(float factor) {
    for (const auto& anchor : {topTransform, bottom1Transform})
        if (anchor) anchor->position = anchor->position * factor;
    if (background)
        background->scale = background->scale * (StageSize(screenSizeRatio) / StageSize(screenSizeRatio / factor));
    bonusTextPosition = bonusTextPosition * factor; // below the singers' feet
    UpdateTapAreaPosition(0);
}

// ---- the first view

// The stage comes closer for a moment, the first time that the song begins.
Routine GameController::StartZoomRoutine() {
    if (std::exchange(isStartZoomDone, true)) co_return;
    isFocusLocked = true;
    SetCameraZoom(startZoom, 0);
    co_yield FrameEnd();
    const float seconds = startZoomBeats * 60 / musicController->bpm;
    SetCameraZoom(1, seconds);
    co_yield WaitSeconds(seconds);
    isFocusLocked = false;
}

// ---- what can't be played

void GameController::OnDownloadSongFailed(const Song& song) {
    gameState = GameState::PRE_GAME_OVER;
    LogError("Map is not found from downloaded asset {}", song.id);
    if (AssetDeliveryDownload::failure == AssetDeliveryDownload::Failure::GivenUp) return GoToHome();
    LoadingScreen::Hide();
    DownloadSongFailPopup(song, {this, [this] { ReloadScene(); }});
}

void GameController::Fail(const std::string& what) {
    if (gameState == GameState::PRE_GAME_OVER) return;
    gameState = GameState::PRE_GAME_OVER;
    LogError("{}", what);
    LoadingScreen::Hide();
    if (!CommonPopup::ins) return GoToHome();
    const char* noMemory = "There isn't enough memory for this song. Close other programs, then try again.";
    const std::string text = WasMemoryRefused() ? Translate(noMemory) : what;
    CommonPopup::ins->Show("", text, Translate("OK"), Callback<>(this, [this] { GoToHome(); }));
}

}
