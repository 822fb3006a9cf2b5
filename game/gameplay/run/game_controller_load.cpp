// Loads a song and its stage.
#include "engine/base/log.h"
#include "engine/ui/picture_preloader.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/music/youtube_video_player.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/music_time_bar.h"
#include "game/gameplay/run/optional_notes.h"
#include "game/gameplay/run/run_setup.h"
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

constexpr float startZoom = 1.4f;      // zoom of the stage when a song begins
constexpr float startZoomBeats = 2.5f; // beats until the zoom is back at 1
constexpr float minCameraSize = 3.5f, maxCameraSize = 10;
constexpr float largestStage = 1.08f; // scale, relative to the authored size
// On a wide screen, the camera of the lanes keeps a minimum size, while that of the stage shrinks further. The stage is
// moved down by this share of the difference.
constexpr float wideStageDrop = 0.3f;
// The largest scale at which the faces of singers who join later are prepared. It is enough for the health bar.
constexpr float guestFaceSize = 0.5f;

void GameController::initGame(SongPtr song) {
    if (TutorialController::IsTutorialRun()) object->Add<TutorialController>();
    StartRoutine(WatchLoad(StartRoutine(LoadLevelRoutine(song))));
}

// Shows a message if the load ends without a level, whatever went wrong.
Routine GameController::WatchLoad(Routine load) {
    co_yield load;
    if (!isLevelLoaded) Fail(Translate("This song can't be played: something is wrong with its files."));
}

// Logs the seconds since the player chose the song.
static void LogLoadTime(std::string_view part) {
    DebugLog::Log("Load time {} : {}", part, The<Clock>().Real() - TheLevel().timeStartLoadGame);
}

static const Object& SceneOf(const Object& part) { return part.parent->parent ? SceneOf(*part.parent) : part; }

static Routine MakePictures(PicturePreloader pictures) {
    while (!pictures.Continue()) co_yield NextFrame();
}

// Finds the pictures that are visible when the stage appears. Without a window it finds none, because such runs rarely
// draw a frame.
static PicturePreloader FirstPictures(const Object& part) {
    PicturePreloader pictures;
    if (!The<Renderer>().IsUnseen()) pictures.FindShown(SceneOf(part));
    return pictures;
}

static std::set<std::shared_ptr<Picture>> FacesOf(const Character& singer) {
    return {singer.icon, singer.iconDie, singer.iconFull};
}

// Only singers who are on the stage from the beginning speak in dialogues, which show larger faces. The faces of the
// others are prepared only in a small size, because there can be many.
static void KeepGuestsFacesSmall(PicturePreloader& pictures, MapData& stage) {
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

// Prepares all pictures that the song can show, so that none is missing or causes a delay later.
static Routine MakeAllPictures(Ref<MapData> stage) {
    if (The<Renderer>().IsUnseen()) co_return;
    co_yield NextFrame(); // the search takes a whole frame
    PicturePreloader pictures;
    pictures.Find(SceneOf(*stage->object));
    KeepGuestsFacesSmall(pictures, *stage);
    co_yield MakePictures(std::move(pictures));
}

Routine GameController::LoadLevelRoutine(SongPtr song) {
    RunSetup setup;
    co_yield RunSetup::Load(song, setup);
    LogLoadTime("CheckAndDownloadMap in game");
    if (!setup.stage) {
        OnDownloadSongFailed(*song);
        co_return;
    }
    co_yield Outfit::Load(this, setup.stage->object->Need<MapData>().isAllowChangeCharacter, outfit);
    PlaceStage(setup);
    LogLoadTime("mapdata");
    if (const auto own = AssetDeliveryDownload::GetMapAssetFromBundle(*song, song->StartAnimationObjectId)) {
        opening = Instantiate(*own->object, mapData->object->parent);
        LogLoadTime("startAnimation - " + song->StartAnimationObjectId);
    }
    if (const Ref<AllModLoader> stages = mapData->object->Get<AllModLoader>()) {
        co_yield Until{[stages] { return stages->isLoadMapDone; }};
        stages->SetCurrentMap();
    }
    for (const CharacterType place : MapData::places) {
        if (Character* chosen = outfit.singers[std::size_t(place)].Get()) mapData->ReplaceSinger(place, *chosen);
        co_yield LoadCharacterRoutine(place);
    }
    mapData->ShowCompanion();
    LogLoadTime("character");
    const auto& look = outfit.healthBar ? outfit.healthBar : mapData->healthBarCustom;
    if (healthBar && look) TakeHealthBar(*look);
    co_yield MakePictures(FirstPictures(*object));
    LoadingScreen::Hide(); // everything visible is loaded, though maybe not the music

    StartIntroAnimations();
    if (!show.IsRunning()) StopMusicAndRestart();
    ApplySwapCharacter();
    co_yield PrepareLevelRoutine(setup.song);
}

// A stage's video runs along with the music, or provides it. It is removed if its file is missing. A video that
// provides the music is also removed if its object is inactive, because the run would wait for it. If the player has
// chosen another stage or other music, the video is silent.
static void TakeFilm(MusicController& music, const MapData& stage, bool hasOwnMusic) {
    const VideoPlayer* film = stage.videoPlayer.Get();
    auto* player = film ? film->object->Get<YoutubeVideoPlayer>() : nullptr;
    const bool isOfGame = film && !film->file && !film->source.empty() && film->source.find("://") == std::string::npos;
    const bool isMissing = isOfGame && !The<Resources>().Find<FilmFile>(film->source);
    if (isMissing || (player && !film->object->IsActiveInTree())) {
        LogInfo("{} goes without its film {}", stage.object->name, film->source);
        if (player) std::exchange(player, nullptr)->Destroy();
        stage.videoPlayer->Destroy();
    }
    if (player) {
        player->isVideoOnly = stage.isYoutubeVideoOnly || !hasOwnMusic;
        music.musicPlayer = player;
    }
    music.stageVideo = player ? nullptr : stage.videoPlayer;
    if (music.stageVideo) music.stageVideo->Prepare();
}

// Places the objects that belong at the edges of the view, on one stage or on all below the background. The stage may
// be shifted towards a singer, and the camera may be zoomed, so both are reset for this.
static void PlaceAtEdges(StageView& view, const Object& stages) {
    const Vec3 aside = view.background ? std::exchange(view.background->position, Vec3()) : Vec3();
    const bool canZoom = view.mapCamera && view.mapCameraSize > 0;
    const float zoomed = canZoom ? std::exchange(view.mapCamera->size, view.mapCameraSize) : 0;
    for (auto* placed : stages.GetAllBelow<WorldObjectPositionController>(true)) placed->OnUpdatePosition();
    if (canZoom) view.mapCamera->size = zoomed;
    if (view.background) view.background->position = aside;
}

Routine GameController::PrepareLevelRoutine(SongPtr heard) {
    isDataSwap = heard->isDataSwap;
    musicController->Init(*heard, *mapData);
    TakeFilm(*musicController, *mapData, !isUseCustomMap && !TheLevel().isOtherMusic && !TheLevel().customAudioClip);
    voices.Begin(*mapData, *musicController);
    musicController->LoadMusic(*mapData);
    if (TheLevel().isOtherMusic) RemoveOptionalNotes(*musicController->levelData, mapData->noteMappingData.get());
    // The player may have chosen the opponent's part, for which converted beatmaps have no notes.
    if (HasLanes() && TheLevel().isSwapCharacter && !HasPlayerNotes())
        co_return Fail(Translate("There are no notes for this side"));
    musicController->levelData->CalculateOffsetSortingOrderForEachNote(GetStartSpeed());
    const int focusBeats = GameConfig::NUM_BPM_CHANGE_FOCUS_CHARACTER;
    focusInterval = focusBeats * 60.0f / musicController->bpm;
    DebugLog::Log(" time change focus num {} + bpm {} ", focusBeats, musicController->bpm);

    co_yield SetupTapAreasRoutine();
    ArrangeLines();
    if (std::ranges::any_of(lines, [](const JudgementLine& line) { return line.lanes.size() < 4; }))
        throw std::runtime_error("the scene has fewer than four lanes");
    FitCamerasToScreen();
    PlaceAtEdges(*this, *mapData->object->parent);
    if (auto* stages = mapData->object->Get<AllModLoader>())
        stages->onStageCreated.Add(this, [this](const Object& stage) { PlaceAtEdges(*this, stage); });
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
    // Both bars are part of the HUD now. If the stage kept its templates of them, their pictures and letters would be
    // prepared at the stage's scale, which is far too large.
    mapData->timeBarCustom.reset();
    mapData->healthBarCustom.reset();
    co_yield MakeAllPictures(mapData);
    LogLoadTime("all level");
    isLevelLoaded = true;
    StartRoutine(PrepareFilms(mapData));
}

std::shared_ptr<MatchRecorder> GameController::CreateMatchRecorder(const Song& song) const {
    return std::make_shared<MatchRecorder>(song.id, song.week, song.weekId, LevelController::ins->gameDifficultMode);
}

// ---- the stage

void GameController::PlaceStage(const RunSetup& setup) {
    Object* place = background ? background.Get() : object;
    MapData& stage = Instantiate(*setup.stage->object, place)->Need<MapData>();
    static_cast<StageMusic&>(stage) = setup.music;
    isUseCustomMap = setup.ownStage != nullptr;
    if (setup.ownStage) {
        auto own = Clone(*setup.ownStage->object);
        own->SetActive(false);
        Object* ownStage = place->Add(std::move(own));
        if (auto* wandering = ownStage->Get<AllModLoader>()) wandering->BringFirstSingers();
        stage.TakeSingersAndEvents(ownStage->Need<MapData>());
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
    // The background moves to show one singer or the other. The game-over animation must not move with it.
    if (stage.animCustomGameOver && background) stage.animCustomGameOver->object->SetParent(background->parent);
    OnMapLoaded();
}

void GameController::StartIntroAnimations() {
    const bool isShown = LevelController::ins->IsStoryMode() || TutorialController::IsTutorialRun() ||
                         GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY != 0;
    if (!isShown) ClearStartEndAnimations();
    if (opening) mapData->listStartAnimation = {opening};
    if (mapData->listStartAnimation.empty()) return;
    if (gameUI) gameUI->StartAnimation();
    AudioManager2::Instance().PlayBGMusicTemp(mapData->backgroundMusicStart);
    show.Begin(*this, mapData->listStartAnimation, 0, [this] {
        if (gameUI) gameUI->EndAnimation(); // shows the HUD again, and hides the skip button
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
        if (singer) singer->Prepare(); // includes singers who join later, so that their poses are ready
    }
    if (const auto& main = mapData->At(place).main) main->object->SetActive(true); // the template may hide it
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

// Where a part of the HUD belongs, even while it is sliding in.
static Vec2 HomeOf(const Object& part) {
    const auto* moves = part.Get<ShowAnimation>();
    return moves ? moves->DefaultPosition : part.Need<RectArea>().anchoredPosition;
}

// Replaces a part of the HUD. The new part gets the position and order of the old one, and all references to the old
// part then lead to the new one.
static Object& ReplaceInHud(Object& usual, const Template& look) {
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
    next.SetActive(false); // when it is activated again, it slides in to its new position
    next.SetActive(usual.IsActive());
    TakeOverLinks(usual.game->root, usual, next);
    usual.Destroy();
    return next;
}

void GameController::TakeHealthBar(const Template& look) { ReplaceInHud(*healthBar->object, look); }

// A stage can replace the time bar, and a health bar can define the time bar's place.
void GameController::TakeTimeBar() {
    MusicTimeBar* usual = gameUI ? gameUI->object->GetBelow<MusicTimeBar>(true) : nullptr;
    if (!usual) return;
    const Object& bar = mapData->timeBarCustom ? ReplaceInHud(*usual->object, *mapData->timeBarCustom) : *usual->object;
    if (!healthBar || !healthBar->timeBarTransformPosition) return;
    RectArea& place = bar.Need<RectArea>();
    const RectArea& health = healthBar->object->Need<RectArea>();
    place.anchorMin = health.anchorMin;
    place.anchorMax = health.anchorMax;
    place.anchoredPosition = HomeOf(*health.object) + healthBar->timeBarTransformPosition->anchoredPosition;
}

// ---- the screen

// On a taller screen, both cameras show the authored width and more height. On a wide one the stage is moved down, so
// that the text at the top of the screen doesn't cover its singers.
void GameController::FitCamerasTo(float aspect, float zoomOut) {
    isFitted = true;
    const Vec2 view = mainCamera->WorldView().Size();
    const float factor = aspect / (view.x / view.y);
    if (mapCamera) {
        The<Tweens>().Kill(mapCamera.Get()); // a running zoom would restore the old size
        mapCameraSize = mapCamera->size = authoredMapCameraSize * factor;
        mapCamera->object->position.y = std::max(0.0f, minCameraSize - authoredCameraSize * factor) * wideStageDrop;
    }
    SetMainCameraSize(std::clamp(authoredCameraSize * factor, minCameraSize, maxCameraSize) * zoomOut);
}

void GameController::SetMainCameraSize(float size) {
    The<Tweens>().Kill(mainCamera.Get());
    DebugLog::Log("onSizeChange {} -> {}", mainCamera->size, size);
    mainCamera->size = size;
    LoadTapAreaPositionConfig(); // a banner now covers another share of the view
    const float ratio = size / authoredCameraSize;
    OnScreenSizeChange(ratio / std::exchange(screenSizeRatio, ratio));
}

// The window can change its shape during a song, and while the last pictures load.
void GameController::OnResize() {
    if (!isFitted) return;
    FitCamerasToScreen();
    PlaceAtEdges(*this, *mapData->object->parent);
    PlaceLaneKeys();
    PlaceNotes();
}

// On a taller screen the stage grows, but its singers' arms must stay on the screen.
static float StageSize(float screenSizeRatio) { return std::min(screenSizeRatio, largestStage); }

void GameController::OnScreenSizeChange(float factor) {
    for (const auto& anchor : {topTransform, bottom1Transform})
        if (anchor) anchor->position = anchor->position * factor;
    if (background)
        background->scale = background->scale * (StageSize(screenSizeRatio) / StageSize(screenSizeRatio / factor));
    bonusTextPosition = bonusTextPosition * factor; // so that it stays below the singers' feet
    UpdateTapAreaPosition(0);
}

// ---- the first view

// Shows the stage closer for a moment, when the song begins for the first time.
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

// ---- errors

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
    CommonPopup::ins->Show("", what, Translate("OK"), Callback<>(this, [this] { GoToHome(); }));
}

}
