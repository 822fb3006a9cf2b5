#include "game/flow/scene_controller.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/draw/renderer.h"
#include "game/ads/ads_manager.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/download_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/sub_screen.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

using Failure = AssetDeliveryDownload::Failure;

// ---- names

ConfiguredScenes::ConfiguredScenes(int modeSelect3, int gameResultNumber)
    : hasHub(modeSelect3 >= 1), modeSelect(Format("ModeSelect{}", hasHub ? modeSelect3 + 2 : 2)),
      gameResult(gameResultNumber < 1 ? "GameResult" : Format("GameResult{}", gameResultNumber)) {}

std::string ConfiguredScenes::HomeOf(GameMode wanted) const {
    const Mode mode = ModeOf(wanted);
    if (!mode.home.empty()) return std::string(mode.home);
    return hasHub || mode.songList.empty() ? modeSelect : std::string(mode.songList);
}

static bool HasScene(const std::string& name) {
    const auto scenes = The<Resources>().List("scenes");
    return std::ranges::find(scenes, "scenes/" + name) != scenes.end();
}

// A remote value can name a scene that this game doesn't have. In that case, the default is used.
const ConfiguredScenes& ConfiguredScenes::Get() {
    constexpr int usualSelect = 3, usualResult = 0;
    static const ConfiguredScenes names = [] {
        const ConfiguredScenes wanted(GameConfig::MODE_SELECT_3, GameConfig::GAME_RESULT);
        return ConfiguredScenes(HasScene(wanted.modeSelect) ? GameConfig::MODE_SELECT_3 : usualSelect,
                                HasScene(wanted.gameResult) ? GameConfig::GAME_RESULT : usualResult);
    }();
    return names;
}

bool SceneController::IsSceneCanGetRewardFromBannerAd(const std::string& scene) {
    return std::ranges::any_of(AllModes(), [&](GameMode one) {
        const Mode mode = ModeOf(one);
        return mode.hasBannerRewards && (mode.scene == scene || mode.challengeScene == scene);
    });
}

// ---- the scene begins

void SceneController::Wake() {
    auto& level = LevelController::ins;
    if (!level || !level->CanUpdateListSongInScene(The<Scenes>().ActiveName())) return;
    level->PrepareListSong();
}

void SceneController::Start() {
    LoadingScreen::Hide();
    OpenSubScreen(""); // comes last, because it may show the loading screen again
}

void SceneController::OpenSubScreen(std::string subScene) {
    const std::string& scene = The<Scenes>().ActiveName();
    if (subScene.empty()) subScene = SubScreen(scene);
    else SubScreen.Set(scene, subScene);
    currentSubScreen = subScene;
    for (const auto& screen : subScenes)
        if (screen && screen->name == subScene) return screen->SetActive(true);
}

void SceneController::OnCloseSubScreen() { ForgetSubScreen(The<Scenes>().ActiveName()); }
void SceneController::ForgetSubScreen(const std::string& scene) { SubScreen.Set(scene, ""); }

void SceneController::SetScreenOrientation(const std::string& scene) {
    const bool isLandscape = scene == SCENE_GAME_LANDSCAPE;
    if (std::exchange(The<Device>().isLandscape, isLandscape) != isLandscape) The<Renderer>().FollowOrientation();
}

void SceneController::OpenTitle() {
    SetScreenOrientation(SCENE_HOME);
    The<Scenes>().Load(SCENE_HOME);
}

// ---- to another scene

// Returns the scene's outermost controller. It has to run all routines: those of a page's own controller would end if
// the page were closed behind the loading screen.
SceneController& SceneController::OutermostController() {
    SceneController* outermost = this;
    for (Object* at = object; at; at = at->parent)
        if (auto* controller = at->Get<SceneController>()) outermost = controller;
    return *outermost;
}

void SceneController::LoadScene(std::string name) {
    SceneController& scene = OutermostController();
    scene.StartRoutine(scene.LoadSceneRoutine(std::move(name)));
}

void SceneController::ChangeScene(std::string name) {
    SetScreenOrientation(name);
    try {
        The<Scenes>().Load(name);
    } catch (const std::exception& error) {
        LogError("{}", error.what());
        TellFailure();
    }
}

void SceneController::ReloadScene() { ChangeScene(The<Scenes>().ActiveName()); }

// Waits in real time, like all routines that leave a scene. Otherwise the loading screen would stay forever if the game
// clock were stopped in the meantime.
Routine SceneController::LeaveScene() {
    for (const auto& trigger : listTrigger)
        if (trigger) trigger->Trigger();
    co_yield WaitRealSeconds(delayTimeBeforeLoading);
    SceneLoading::Instance().StartLoading();
    co_yield WaitRealSeconds(GameConfig::ANIM_TIME);
}

Routine SceneController::LoadSceneRoutine(std::string name) {
    if (std::exchange(isLoadingScene, true)) co_return;
    LoadAhead(name);
    AudioManager2::Instance().PlaySFX("confirmMenu");
    co_yield LeaveScene();
    if (nextSceneLoad) SetScreenOrientation(name); // now that the loading screen hides the change
    AllowActiveScene();
}

void SceneController::LoadAhead(const std::string& name) {
    nextSceneLoad = The<Scenes>().LoadInBackground(name);
    nextSceneLoad->mayActivate = false;
    StartRoutine(WatchLoading(nextSceneLoad));
}

// Reports a failure if the current scene still exists a frame after loading has ended. By then, it should have been
// replaced with the loaded scene, or with another scene that was requested in the meantime.
Routine SceneController::WatchLoading(std::shared_ptr<ComingScene> loading) {
    co_yield loading->Done();
    co_yield NextFrame();
    if (loading == nextSceneLoad) TellFailure();
}

void SceneController::ActivateLoadedScene() {
    if (!nextSceneLoad) return LoadingScreen::Hide(); // loading has failed, and the player has been told
    nextSceneLoad->mayActivate = true;
}

// New players see no advert here. But if one is already being shown, the scene changes only after it, because the
// current scene may have to give the player its reward.
void SceneController::AllowActiveScene() {
    const bool isNewPlayer = PlayerDataStore::GetPlayGameCount() < GameConfig::TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS;
    if (isNewPlayer && (!AdsManager::ins || AdsManager::ins->IsFree())) return ActivateLoadedScene();
    AdsManager::ShowAdsThen(false, {this, [this] { ActivateLoadedScene(); }});
}

// Tells the player that the scene can't be opened. They stay in the current one, and can go elsewhere.
void SceneController::TellFailure() {
    nextSceneLoad = nullptr;
    isLoadingScene = false;
    SetScreenOrientation(The<Scenes>().ActiveName());
    LoadingScreen::Hide();
    ToastManager::Instance().showToast(Translate("This screen can't be opened"));
}

// ---- to a song

void SceneController::PrepareSong(SongPtr song, Callback<> then) {
    SceneController& scene = OutermostController();
    if (!scene.isLoadingScene) scene.StartRoutine(scene.PrepareSongRoutine(std::move(song), std::move(then)));
}

void SceneController::EnterSong(SongStart start) {
    SceneController& scene = OutermostController();
    scene.StartRoutine(scene.LoadSongSceneRoutine(std::move(start)));
}

// False if the song has been removed from the catalogue since the list on the screen was built. Songs of the Solo mode
// have a catalogue of their own, so the current list is searched, too.
static bool IsOffered(const Song& song) { return TheLevel().FindSong(song.id) || TheLevel().GetSong(song.id); }

Routine SceneController::PrepareSongRoutine(SongPtr song, Callback<> then) {
    if (!IsOffered(*song)) { // without this check, another song would be bought and played
        AssetDeliveryDownload::failure = Failure::NotOffered;
        DownloadSongFailPopup(*song, nullptr, false);
        co_return;
    }
    if (!song->isIncludeInBuild) {
        isLoadingScene = true;
        SceneLoading::Instance().StartLoading();
        co_yield WaitRealSeconds(0.5f); // lets the loading screen appear before the work begins
        isAdOver = GameConfig::IS_SHOW_ADS_WHEN_DOWNLOAD_SONG < 1 || song->HasCachedAsset();
        if (!isAdOver) AdsManager::ShowAdsThen(true, {this, [this] { isAdOver = true; }});
        co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
        if (DownloadManager::ins) DownloadManager::ins->onChanged.Invoke(); // hides the song's download buttons
        co_yield Until{[this] { return isAdOver; }};
        isLoadingScene = false;
    }
    // A stage that ships with the game needn't be loaded yet. That happens later, behind the next loading screen.
    if (AssetDeliveryDownload::IsShipped(*song) || AssetDeliveryDownload::GetMap(*song)) then();
    else if (AssetDeliveryDownload::failure != Failure::GivenUp)
        DownloadSongFailPopup(*song, {this, [this, song, then] { PrepareSong(song, then); }}, false);
    if (!isLoadingScene) SceneLoading::Instance().EndLoading(); // the player stays in this scene
}

Routine SceneController::LoadSongSceneRoutine(SongStart start) {
    if (isLoadingScene) co_return;
    isLoadingScene = start.isChangeSceneAfterLoaded;
    co_yield LeaveScene();

    LevelController& level = *LevelController::ins;
    level.BeginPlay(start.play);
    // The stage is downloaded while the advert is shown. The song starts when both are over.
    isAdOver = !start.isShowShortAds;
    if (!isAdOver) AdsManager::ShowAdsThen(true, {this, [this] { isAdOver = true; }});
    if (!start.song->isIncludeInBuild) {
        co_yield AssetDeliveryDownload::CheckAndDownloadMap(start.song, start.onProgress);
        if (AssetDeliveryDownload::failure == Failure::GivenUp || !AssetDeliveryDownload::IsLoaded(*start.song)) {
            SceneLoading::Instance().EndLoading();
            level.ResetCustomSong();
            LeaveAfterFailure(std::move(start));
            co_return;
        }
    }
    start.onProgress(1);
    co_yield Until{[this] { return isAdOver; }};
    DebugLog::Log("Time CheckAndDownloadMapData : {}", The<Clock>().Real() - level.timeStartLoadGame);

    if (start.isContinueGame) level.ContinueGame(start.mode, start.song->id, start.play.isTryWeek);
    else level.StartGame(start.mode, start.song->id, start.play.isTryWeek);
    start.onLoadedSceneCb();
    if (!start.isChangeSceneAfterLoaded) co_return;

    const std::string scene = level.GetSceneGameName();
    SetScreenOrientation(scene);
    AudioManager2::Instance().PlaySFX("confirmMenu");
    LoadAhead(scene);
    if (start.isShowAdsBeforeScene) SceneController::AllowActiveScene();
    else ActivateLoadedScene();
}

// This scene may belong to a song that has ended, so the player can't stay here: they go to a song list or to the home
// screen, or try again.
void SceneController::LeaveAfterFailure(SongStart start) {
    if (AssetDeliveryDownload::failure == Failure::GivenUp)
        return ChangeScene(ConfiguredScenes::Get().HomeOf(start.mode));
    // A caller that changes the scene itself waits only for this attempt, and wouldn't notice a later success.
    const bool mayTryAgain = start.isChangeSceneAfterLoaded;
    const SongPtr song = start.song;
    const auto tryAgain = [this, start = std::move(start)] {
        isLoadingScene = false;
        EnterSong(start);
    };
    DownloadSongFailPopup(*song, mayTryAgain ? Callback<>(this, tryAgain) : nullptr);
}

static std::string WhatFailed(const Song& song) {
    const auto tell = [&](const char* text) { return Format(Translate(text), song.songName); };
    switch (AssetDeliveryDownload::failure) {
    case Failure::NoRoom: return tell("{0} can't be fetched: there is no room left on this device.");
    case Failure::NotOffered: return tell("{0} can't be fetched: it isn't offered at the moment.");
    case Failure::None: // the file is there, but has no valid stage
    case Failure::BrokenFile: return tell("{0} can't be fetched: its file is damaged.");
    default: return tell("{0} can't be fetched: there is no connection.");
    }
}

void SceneController::DownloadSongFailPopup(const Song& song, Callback<> tryAgain, bool goesHome) {
    const TextTranslator& texts = TextTranslator::Instance();
    const auto goHome = [goesHome] {
        if (goesHome) OpenTitle();
    };
    AnalyticsEventHub::GameEvents.SendDesignEvent("DownloadSongFail:" + song.id, 1);
    if (!CommonPopup::ins) {
        ToastManager::Instance().showToast(texts.GetCurrentLanguageText("text_3006", "Download failed"));
        return goHome();
    }
    const std::string country = PlayerDataStore::GetCountryCode();
    const std::string ids =
        "gId: " + The<Device>().packageId + "\nsId: " + song.id + (country.empty() ? "" : "\ncId: " + country);
    const auto hideAndGoOn = [](std::function<void()> then) {
        return Callback<>(ForEver(), [then] {
            CommonPopup::ins->Hide();
            then();
        });
    };
    std::vector<CommonPopup::Answer> answers;
    if (tryAgain) answers.push_back({Translate("Try again"), hideAndGoOn(tryAgain)});
    answers.push_back({texts.GetCurrentLanguageText("text_3014", "OK"), hideAndGoOn(goHome)});
    const bool hasAddress = !GameConfig::DISCORD_URL.empty();
    if (hasAddress)
        answers.push_back({texts.GetCurrentLanguageText("text_3015", "Contact Us"),
                           {ForEver(), [] { The<Device>().OpenLink(GameConfig::DISCORD_URL); }}});
    // Shows the ids if there is a way to contact us, because we need them then.
    const std::string forUs = hasAddress ? "<color=#f54900>" + ids + "</color>\n\n" : "";
    const bool isNetwork = AssetDeliveryDownload::failure == Failure::NoConnection;
    CommonPopup::ins->ShowWithIcon("", forUs + WhatFailed(song),
                                   isNetwork ? CommonPopup::ins->iconNoWifi : CommonPopup::ins->iconGame,
                                   std::move(answers), false);
}

REGISTER(SceneController)

}
