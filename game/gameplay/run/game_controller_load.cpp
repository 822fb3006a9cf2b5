// Puts a song on its stage.
#include "engine/base/log.h"
#include "game/ads/ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/hud/text_score_bonus_effect.h"
#include "game/gameplay/music/audio_manager2.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/song_setting.h"
#include "game/ui/sceneflow/loading_screen.h"
#include "game/ui/sceneflow/setting_controller.h"

namespace turnsong {

constexpr float designAspect = 9 / 16.0f; // for which scenes are laid out
constexpr float leastCameraSize = 3.5f, mostCameraSize = 10;
constexpr float transparentAlpha = 155 / 255.0f;
constexpr float hiddenRowHeight = -10; // where rows come from when they are shown

Routine GameController::LoadLevelRoutine(SongPtr song) {
    SongSetting setting;
    co_yield SongSetting::Load(song, setting);
    PlaceStage(setting);
    LoadingScreen::Hide(); // from here on the player sees the stage fill

    StartIntroAnimations();
    if (!show.IsRunning()) StopMusicAndRestart();

    for (const auto& side : {mapData->myPlayers, mapData->girlFriendPlayers, mapData->opPlayers}) {
        for (const auto& singer : side)
            if (singer) co_yield singer->LoadCharacterResource();
    }
    ApplySwapCharacter();

    musicController->Init(*setting.song, *mapData);
    musicController->LoadMusic(*mapData);
    musicController->levelData->CalculateOffsetSortingOrderForEachNote(GetStartSpeed());
    focusInterval = GameConfig::NUM_BPM_CHANGE_FOCUS_CHARACTER * 60.0f / musicController->bpm;

    SetupTapAreas();
    ArrangeLines();
    FitCamerasToScreen();
    AddTick();
    resetSpeed();
    PrewarmPools();
    ApplyDifficultyConfig();
    if (healthBar) {
        healthBar->onDie.Add(this, [this] { PreGameOver(); });
        healthBar->Reset(*mapData, tuning.maxHealth);
    }
    PlayerDataStore::IncreasePlaySongCount();
    if (gameUI) gameUI->UpdateScoreInfo();
    EmptyHook();
    isLevelLoaded = true;
}

// A load that ends without a level is told to the player, whatever went wrong.
Routine GameController::WatchLoad(Routine load) {
    co_yield load;
    if (!isLevelLoaded) Fail("The song can't be loaded");
}

void GameController::PlaceStage(const SongSetting& setting) {
    Object* placed = Instantiate(*setting.stage->object, background ? background.Get() : object);
    mapData = placed->Get<MapData>();
    static_cast<StageMusic&>(*mapData) = setting.music;
    if (setting.singersFrom) TakeSingers(*setting.singersFrom->object->Get<MapData>());
    OnMapLoaded();
    mapBaseScale = placed->scale.x;
    if (!mapData->textScoreBonusEffect) mapData->textScoreBonusEffect = defaultTextScoreBonusEffect;
    if (const auto& text = mapData->textScoreBonusEffect) {
        bonusTextPosition = text->object->position;
        bonusTextScale = text->object->scale;
    }
}

void GameController::TakeSingers(const MapData& from) {
    const auto take = [](Ref<Character>& place, MapData::Characters& side, const Ref<Character>& singer) {
        if (place && singer) ReplaceSinger(place, side, *singer);
    };
    take(mapData->myPlayer, mapData->myPlayers, from.myPlayer);
    take(mapData->girlFriendPlayer, mapData->girlFriendPlayers, from.girlFriendPlayer);
    take(mapData->opPlayer, mapData->opPlayers, from.opPlayer);
}

void GameController::StartIntroAnimations() {
    const bool isShown =
        LevelController::ins->IsStoryMode() || GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY != 0;
    if (!isShown) {
        for (auto* list :
             {&mapData->listStartAnimation, &mapData->listEndAnimation, &mapData->listLoseAnimation})
            list->clear();
    }
    if (mapData->listStartAnimation.empty()) return;
    if (gameUI) gameUI->StartAnimation();
    AudioManager2::Instance().PlayBGMusicTemp(mapData->backgroundMusicStart);
    show.Begin(*this, mapData->listStartAnimation, 0, [this] { StopMusicAndRestart(); });
}

void GameController::ApplySwapCharacter() {
    if (LevelController::ins->isSwapCharacter) mapData->SwapCharacter();
}

std::shared_ptr<MatchRecorder> GameController::CreateMatchRecorder(const Song& song) const {
    return std::make_shared<MatchRecorder>(song.id, song.week, song.weekId,
                                           LevelController::ins->gameDifficultMode);
}

void GameController::AddTick() {
    const auto add = [this](Component* one) {
        if (one) musicController->Add(one->object);
    };
    for (const auto& main : {mapData->myPlayer, mapData->opPlayer, mapData->girlFriendPlayer})
        add(main.Get());
    for (const auto& side : {mapData->myPlayers, mapData->opPlayers, mapData->girlFriendPlayers}) {
        for (const auto& singer : side) add(singer.Get());
    }
    add(mapData.Get());
    musicController->AddRange(mapData->listTick);
}

void GameController::ApplyDifficultyConfig() {
    const DifficultMode difficulty = LevelController::ins->gameDifficultMode;
    tuning = mapData->mapDataConfig.Of(difficulty);
    const auto orElse = [](float value, float other) { return value == -1 ? other : value; };
    const float usual = float(GameConfig::HEALTH_DESCREASE_AMOUNT);
    damageReceivedWhenMissNote = orElse(tuning.damageReceivedWhenMissNote, usual);
    damageReceivedWhenPressWrongNote = orElse(tuning.damageReceivedWhenPressWrongNote,
                                              orElse(float(mapData->hpReduceWhenPressWrong), usual));
    const MapConfig config = mapData->mapDataConfigV2.GetCurrentConfig();
    if (config.enemyDamage != -1) mapData->enemyDamage = config.enemyDamage;
    if (config.minHPRemainWhenEnemyDamage != -1)
        mapData->minHPRemainWhenEnemyDamage = config.minHPRemainWhenEnemyDamage;
}

// ---- lines and receptors

void GameController::SetupTapAreas() {
    if (mapData->shortNote) boxSquareTemplate = mapData->shortNote;
    if (mapData->longNote) boxSquareLongTemplate = mapData->longNote;
    const auto& receptors = mapData->tapArea ? mapData->tapArea : gDefaultTapArea;
    if (!boxSquareTemplate || !boxSquareLongTemplate || !receptors)
        throw std::runtime_error("There is nothing to play with");
    ChangeTapArea(*receptors);
}

// Both rows can also change while a song is played.
void GameController::ChangeTapArea(const Template& original) {
    rows[1].isUpper = true;
    for (int i = 0; i < (HasSecondTapArea() ? 2 : 1); ++i) {
        Object* made = Instantiate(*original.object, object);
        made->position = {0, i == 0 ? tapAreaPositionY : tapArea2PositionY, 0};
        made->SetActive(hasStarted && isLevelLoaded);
        if (Object* old = rows[i].area.Get()) {
            made->position = old->position;
            musicController->Remove(old);
            old->DestroyNow();
        }
        rows[i].Take(*made);
        musicController->Add(made);
    }
    SetTapAreaTransparent();
    if (!lines.empty()) ArrangeLines();
}

void GameController::SetTapAreaTransparent() {
    for (ReceptorRow& row : rows)
        row.SetAlpha(SettingController::TapAreaTransparentEnabled() ? transparentAlpha : 1);
}

void GameController::ArrangeLines() {
    LaneLine line;
    line.isRising = isNoteDownToUp;
    line.row = rows[isNoteDownToUp ? 1 : 0].area;
    line.receptorRows = isNoteDownToUp ? std::vector{0, 1} : std::vector{0};
    line.container = boxsContainer;
    line.lanes = defaulBoxPos;
    line.entry = topTransform;
    line.exit = bottom1Transform;
    lines = {line};
}

void GameController::LoadTapAreaPositionConfig() {
    tapAreaPositionY = CalculateTapAreaPositionY();
    tapArea2PositionY = GameConfig::PERFECT_LINE_POS_Y;
}

// The lowest setting keeps clear of a banner.
float GameController::CalculateTapAreaPositionY() const {
    if (IsHasNoteDownToUp()) return GameConfig::LINE_POS_Y;
    const float height = SettingController::TapAreaPosition();
    if (SettingController::TapAreaPositionSetting() != 0 || !AdsManager::IsBannerDisplayed()) return height;
    const float share = AdsManager::GetBannerHeight() / The<Renderer>().SafeArea().Size().y;
    const float bannerTop = (share * 2 - 1) * mainCamera->size;
    return std::max(height, bannerTop + GameConfig::LINE_POS_Y_OFFSET_LOW);
}

void GameController::ShowTapAreas() {
    for (ReceptorRow& row : rows) {
        if (!row.area || row.area->IsActive()) continue;
        row.area->position.y = hiddenRowHeight;
        row.area->SetActive(true);
    }
    UpdateTapAreaPosition(0.5f);
    std::vector<Vec2> keys; // a little below the middle, where all modes take touches
    for (const auto& lane : defaulBoxPos)
        keys.push_back(mainCamera->ToScreen({lane->WorldPosition().x, -mainCamera->size / 4}));
    The<Input>().SetLanePlaces(keys);
}

void GameController::UpdateTapAreaPosition(float seconds) {
    const float heights[] = {tapAreaPositionY * screenSizeRatio, tapArea2PositionY * screenSizeRatio};
    for (int i = 0; i < 2; ++i) {
        Object* area = rows[i].area.Get();
        if (!area) continue;
        The<Tweens>().Kill(area);
        if (seconds > 0) MoveLocalY(*area, heights[i], seconds);
        else area->position.y = heights[i];
    }
    if (lines.empty() || lines[0].lanes.empty()) return;
    const float line = heights[lines[0].row == rows[1].area ? 1 : 0];
    SetDistance(std::abs(lines[0].lanes[0]->WorldPosition().y - line));
}

// ---- the screen

void GameController::FitCamerasToScreen() {
    const Vec2 view = mainCamera->WorldView().Size();
    const float factor = designAspect / (view.x / view.y);
    const float before = mainCamera->size;
    mainCamera->size = std::clamp(before * factor, leastCameraSize, mostCameraSize);
    if (mapCamera) mapCameraSize = mapCamera->size *= factor;
    OnScreenSizeChange(mainCamera->size / before);
}

void GameController::OnScreenSizeChange(float factor) {
    screenSizeRatio = factor;
    for (const auto& anchor : {topTransform, bottom1Transform})
        if (anchor) anchor->position = anchor->position * factor;
    if (background) background->scale = background->scale * factor;
    UpdateTapAreaPosition(0);
}

}
