#include "game/modes/food/food_game_controller.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/ads/ads_manager.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/random_util.h"
#include "game/gameplay/hud/game_ui.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/music_time_bar.h"
#include "game/gameplay/run/run_setup.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/progression/record/data_transaction.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

constexpr float singerSize = 0.375f;     // scale of a singer at the table, relative to the song's stage
constexpr Vec3 besideDish{0.8f, -0.45f}; // from a dish to its singer, in units; x points to the middle of the table
constexpr int singerOrder = 29;          // drawn above the dishes
constexpr float flightTime = 0.5f;       // seconds for food to fly to the player's mouth
constexpr Vec3 mouthBelowTop{0, -1.2f};  // from the top of the character to the mouth, in units
constexpr int halfRevival = 15, revival = 30;

// ---- start of the run

// The hub sets only the game mode. The song list and other settings may still be those of another mode, so this resets
// them.
void FoodGameController::Start() {
    LevelController& level = TheLevel();
    chosenDifficulty = level.gameDifficultMode;
    level.eventId.clear();
    level.isSwapCharacter = level.isBotPlay = false;
    level.gameMode = GameMode::Food;
    level.UpdateListSong();
    level.StartGame(GameMode::Food, level.listSong.at(0)->id, false); // resets points and revivals
    std::erase(listFoodDefault, nullptr);                             // missing ones have already been logged
    usualNote = boxSquareTemplate;
    usualLongNote = boxSquareLongTemplate;
    if (const auto* bar = gameUI->object->GetBelow<MusicTimeBar>(true)) {
        usualTimeBar = std::make_shared<Template>();
        usualTimeBar->object = Clone(*bar->object);
    }
    GameController::Start();
}

void FoodGameController::Gone() {
    TheLevel().gameDifficultMode = chosenDifficulty;
    GameController::Gone();
}

void FoodGameController::initGame(SongPtr) {
    DataTransaction::Instance().totalDisk = 0;
    for (const auto& disk : disks) {
        FillDisk(*disk);
        disk->onClick = {this, [this](Disk& one) { OnDiskClicked(one); }};
    }
    StartRoutine(SitDownRoutine());
}

Routine FoodGameController::SitDownRoutine() {
    TakeStage(*table);
    AddTick(*table);
    FitCamerasToScreen();
    co_yield Outfit::Load(this, false, outfit);
    if (outfit.healthBar) TakeHealthBar(*outfit.healthBar);
    const float healthRate = BoostState::GetHealthRate(); // the health boost counts here as it does during songs
    healthBar->SetMaxHealth(healthRate * float(GameConfig::MAX_HEALTH_FOOD_SONG));
    healthBar->SetPlayerHealth(healthRate * HealthBar::UsualMaximum() / 2);
    LoadingScreen::Hide();
    gameUI->StartAnimation();
    Show(videoPlayerEnter, [this] { SitAtTable(); });
}

// On a taller screen the table keeps its width, and more is visible above and below it.
void FoodGameController::OnScreenSizeChange(float factor) {
    GameController::OnScreenSizeChange(factor);
    background->scale = Vec3(1, 1, 1) * std::min(screenSizeRatio, 1.0f);
}

void FoodGameController::Show(const Ref<Object>& animation, std::function<void()> then, float delay) {
    animation->GetOrAdd<InGameAnimationControl>()->isPlayed = false;
    show.Begin(*this, {animation}, delay, std::move(then));
}

// Between songs: the player chooses the next dish.
void FoodGameController::SitAtTable() {
    gameUI->EndAnimation();
    for (const auto& part : courseParts) Switch(part, false);
    for (const ReceptorRow& row : rows) Switch(row.area, false);
    homeButton->SetActive(true); // this also plays the hub's music
    ShowHint();
}

void FoodGameController::ShowHint() {
    const bool isFoodReady = std::ranges::any_of(disks, [](const auto& disk) { return disk->HasFood(); });
    Switch(choiceHint, !isFoodReady);
    Switch(foodHint, isFoodReady);
}

// ---- dishes

// No song is repeated until all others have been on a dish.
void FoodGameController::FillDisk(Disk& disk) {
    if (songPool.empty()) {
        for (const SongPtr& song : TheLevel().listSong)
            if (AssetDeliveryDownload::IsLoaded(*song)) songPool.push_back(song);
    }
    // If no song is on the device yet, each is downloaded when its dish is opened.
    if (songPool.empty()) songPool = TheLevel().listSong;
    const auto chosen = songPool.begin() + The<Random>().Range(0, int(songPool.size()));
    disk.song = *chosen;
    songPool.erase(chosen);
}

void FoodGameController::OnDiskClicked(Disk& disk) {
    const bool isBusy = hasStarted || show.IsRunning() || IsLeaving();
    if (isBusy || gameState != GameState::PREPARING) return;
    if (disk.HasFood()) EatFood(disk);
    else if (!currentDisk && disk.CanOpen()) OpenDisk(disk);
}

void FoodGameController::OpenDisk(Disk& disk) {
    currentDisk = &disk;
    disk.OpenAnim();
    homeButton->SetActive(false);
    AudioManager2::Instance().StopBGM();
    StartRoutine(FetchSong(disk.song));
}

// If the song can't be downloaded, the dish gets another song. The difficulty is set first, because each difficulty can
// have a file of its own.
Routine FoodGameController::FetchSong(SongPtr song) {
    TheLevel().gameDifficultMode = DifficultMode(coursesWon % 3);
    if (!AssetDeliveryDownload::IsLoaded(*song)) LoadingScreen::Show(); // with the progress, and a button to cancel
    co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
    LoadingScreen::Hide();
    if (RunSetup::StageOf(song)) {
        AdsManager::ShowAdsThen(true, {this, [this, song] { GameController::initGame(song); }});
        co_return;
    }
    if (AssetDeliveryDownload::failure != AssetDeliveryDownload::Failure::GivenUp)
        DownloadSongFailPopup(*song, nullptr, false);
    currentDisk->Close();
    FillDisk(*currentDisk);
    currentDisk = nullptr;
    SitAtTable();
}

// ---- a song

// The song's stage stays hidden, so its scripted events are never raised; only its reactions to notes work. Its singer
// appears at the table.
Routine FoodGameController::LoadLevelRoutine(SongPtr song) {
    isLevelLoaded = false;
    LevelController& level = TheLevel();
    level.currentSongId = int(std::ranges::find(level.listSong, song) - level.listSong.begin());
    songID = song->id;
    matchRecorder = CreateMatchRecorder(*song);
    boxSquareTemplate = usualNote; // the last stage may have replaced it
    boxSquareLongTemplate = usualLongNote;

    MapData& stage = Instantiate(*AssetDeliveryDownload::GetMap(*song)->object, background.Get())->Need<MapData>();
    SeatSinger(stage);
    stage.object->SetActive(false);
    stage.listStartAnimation.clear();
    stage.listEndAnimation.clear();
    stage.listLoseAnimation = {videoPlayerEndGame};
    stage.enemyDamage = 0;
    stage.hpReduceWhenPressWrong = 1;
    if (!stage.timeBarCustom) stage.timeBarCustom = usualTimeBar; // otherwise the previous song's bar would stay
    TakeStage(stage);
    if (const auto* events = stage.object->Get<DataEventHandler>(); events && Vesk::EventHandler::ins)
        Vesk::EventHandler::ins->AppendNoteEventListener(events->listNoteEvents);
    if (stage.opPlayer && !stage.opPlayer->IsLoaded()) co_yield stage.opPlayer->LoadCharacterResource();
    co_yield PrepareLevelRoutine(song);
}

void FoodGameController::SeatSinger(MapData& stage) {
    stage.object->scale = stage.object->scale * singerSize;
    // If the song changes stages, its own MapData has no singers, so this takes those of the first stage.
    if (auto* wandering = stage.object->Get<AllModLoader>()) wandering->BringFirstSingers();
    stage.myPlayer = defaultPlayer;
    stage.girlFriendPlayer = nullptr;
    stage.myPlayers = stage.opPlayers = stage.girlFriendPlayers = {};
    currentDisk->food = stage.food ? stage.food : RandomUtil::PickRandom(listFoodDefault);
    if (!stage.opPlayer) return;
    Character& singer = *stage.opPlayer;
    if (!stage.food && singer.isCustomHealthBarColor)
        currentDisk->food = ClosestFood(listFoodDefault, singer.healthBarColor);
    singer.object->SetParent(defaultPlayer->object->parent);
    singer.object->SetActive(true); // the stage may hide it
    singer.SetSortingOrder(singerOrder);
    const Vec3 dish = currentDisk->object->WorldPosition();
    const float inwards = dish.x < 0 ? 1 : -1;
    const Vec3 aside{besideDish.x * inwards, besideDish.y};
    singer.SetPosition(dish + aside * background->scale.x); // the table is smaller on a wide screen
}

const std::shared_ptr<Food>& FoodGameController::ClosestFood(const std::vector<std::shared_ptr<Food>>& foods,
                                                             Color color) {
    const auto distance = [&](const auto& food) {
        return Vec3{food->color.r - color.r, food->color.g - color.g, food->color.b - color.b}.Length();
    };
    const auto& closest = *std::ranges::min_element(foods, {}, distance);
    DebugLog::Log("ClosestColor {0} target ({1:0.##}, {2:0.##}, {3:0.##}) colordiff {4}", foods.size(), color.r,
                  color.g, color.b, distance(closest));
    return closest;
}

void FoodGameController::ApplyDifficultyConfig() {
    GameController::ApplyDifficultyConfig();
    tuning.bfDamageReceivedRatio = 0;
    tuning.maxHealth = float(GameConfig::MAX_HEALTH_FOOD_SONG);
    health = healthBar->currentHealth; // EmptyHook restores it, because loading a song refills the health bar
}

void FoodGameController::EmptyHook() {
    healthBar->SetPlayerHealth(health);
    currentDisk->health = Difficulty() + int(GetSpeedRate()) + GameConfig::DEFAULT_HEALTH_INCREASE_FOOD;
}

BonusState FoodGameController::PlayBoxTouchedEffectText(BoxBase& box) {
    const BonusState state = JudgeBoxPosition(box);
    CountHit(state);
    return state;
}

// Music that belongs to the song's stage continues at the table, as it does in the result scene of other modes.
void FoodGameController::FinishSongAndWin() {
    const auto music = mapData->musicInst;
    WinGame();
    if (!music) return;
    AudioManager2::Instance().StopBGM(); // the hub's music, which has just started
    AudioManager2::Instance().PlayBGMusicTemp(music);
}

void FoodGameController::WinGame() {
    ++coursesWon;
    currentDisk->ShowFood();
    FillDisk(*currentDisk);
    currentDisk = nullptr;
    ClearTable();
    SitAtTable();
}

// Removes everything that belongs to the song, so that the next one can start.
void FoodGameController::ClearTable() {
    ClearNotes();
    if (auto& events = Vesk::EventHandler::ins) events->ForgetStage();
    RemoveTick(*mapData);
    if (mapData->opPlayer) mapData->opPlayer->object->Destroy();
    if (rows[0].area) rows[0].area->Destroy(); // otherwise the next receptors would keep what is attached to these
    mapData->object->Destroy();
    mapData = table;
    AddTick(*table);
    gameState = GameState::PREPARING;
    hasStarted = musicController->canStartGame = false;
    musicController->musicPlayer->Unload();
    musicController->SetTimePlayMusic(0);
    The<Scenes>().TidyUp(); // otherwise each song would keep about 40 MB in memory
}

// ---- eating

// If a song has finished loading during the animation, it starts afterwards.
void FoodGameController::EatFood(Disk& disk) {
    DebugLog::Log("OnEatFood");
    const int eaten = ++DataTransaction::Instance().totalDisk;
    PlayerDataStore::SetHighScoreIfHigher(GameMode::Food, "disk", eaten);
    Move(*disk.sprFood->object, defaultPlayer->GetTopPosition() + mouthBelowTop, flightTime).OnDone(this, [this, &disk] {
        disk.Close();
        ShowHint();
        healthBar->SetPlayerHealth(healthBar->currentHealth + float(disk.health));
    });
    Show(videoPlayerEat, [this] { startGame(); }, flightTime);
}

// ---- end of the run

void FoodGameController::LeaveTable() {
    if (IsLeaving()) return;
    The<Clock>().scale = 1; // it is 0 during a pause
    if (coursesWon == 0) return GoToHome();
    AudioManager2::Instance().StopBGM();
    GoToResultScreen(GameResultType::WIN);
}

void FoodGameController::AskToBeginAnew(Ref<Object> pause) {
    const auto beginAnew = [pause] { pause->Need<PauseGameUI>().OnBtnReplayClick(); };
    if (coursesWon == 0) return beginAnew();
    const char* question = "All dishes and points of this dinner are lost. Begin it again?";
    CommonPopup::ins->AskBeforeLoss(Translate(question), {this, beginAnew});
}

void FoodGameController::ShowGameOverScreen() {
    gameUI->EndAnimation(); // hides the button that skips the end animation
    CheckAndShowRevivalPopup();
}

void FoodGameController::Revival(bool halfHealth) {
    if (gameState != GameState::GAME_OVER) return;
    GameController::Revival(halfHealth);
    healthBar->SetPlayerHealth(halfHealth ? halfRevival : revival);
    videoPlayerEndGame->GetOrAdd<InGameAnimationControl>()->isPlayed = false; // so that it can be shown again
}

void FoodGameController::GoToResultScreen(GameResultType) {
    WriteMatchResult(GameResultType::WIN);
    LoadScene(SCENE_FOOD_GAME_RESULT);
}

void FoodGameController::GrantCoinBonus(GameResultType) {
    DataTransaction::Instance().coinBonus = 0; // may be left from the last song
    DataTransaction::Instance().listGachaItemRewards.clear();
}

void FoodGameController::DebugNextGame(int songIndex) {
    const auto covered = std::ranges::find_if(disks, [](const auto& disk) { return disk->CanOpen(); });
    if (covered == disks.end()) return;
    (*covered)->song = TheLevel().GetSongByIndex(songIndex);
    OnDiskClicked(**covered);
}

REGISTER(FoodGameController)

}
