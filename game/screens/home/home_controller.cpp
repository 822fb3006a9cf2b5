#include "game/screens/home/home_controller.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "game/ads/ad_consent.h"
#include "game/ads/app_open_ads_manager.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/flow/banners/songs_of_target.h"
#include "game/flow/mode_select_controller.h"
#include "game/screens/home/game_intro_controller.h"
#include "game/services/cloud/geo_country.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

void HomeController::Start() {
    SceneController::Start();
    SettingController::ApplySetting();
    if (textIntroTemplate && GameConfig::ENABLE_INTRO_TEXT >= 1) Instantiate(*textIntroTemplate->object, object);
    if (banners) {
        const Callback<std::string, std::string> lead{
            this, [this](const std::string& screenType, const std::string& id) { OnLoadFreePlayScene(screenType, id); }};
        for (const auto& place : {banners->homeAdsBanner, banners->supportAdsBanner, banners->fullScreenAdsBanner})
            place->openInGame = lead;
    }
    StartRoutine(StartupRoutine());
}

Routine HomeController::StartupRoutine() {
    const bool isFirstVisit = CountVisit();
    const Ref<GameIntroController> film = GameIntroController::ins;
    if (film && isFirstVisit) film->PreloadGameIntro();
    LoadAhead(isFirstVisit ? FirstScene() : SCENE_MODE_SELECT());
    if (PlayerDataStore::GetCountryCode().empty()) {
        GeoCountry::GetCurrentGeoCountry({this, [](bool isKnown, const std::string& code) {
                                              if (isKnown) PlayerDataStore::SetCountryCode(code);
                                          }});
    }
    const bool mayHaveAd =
        isFirstVisit && PlayerDataStore::GetPlayGameCount() >= GameConfig::NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;
    if (mayHaveAd) {
        LoadAndShowOpenAds();
        const double end = The<Clock>().Real() + GameConfig::TIME_WAIT_LOAD_APP_OPEN_ADS;
        co_yield Until{[this, end] { return isOpenAdWaitOver || The<Clock>().Real() >= end; }};
    }
    co_yield AskForAdConsent();
    co_yield WaitForSongData();
    isStartupDone = true;
    if (!PlayerDataStore::CheckAndStoreAppVersion())
        The<Analytics>().Note("Application:Version:" + GameConfig::GAME_VERSION_STR);
    if (film) co_yield Until{[&film] { return film->IsPreloaded(); }};
    if (film) film->PlayGameIntro();
}

// Returns true only on the first visit after the game was started.
bool HomeController::CountVisit() {
    if (!std::exchange(PlayerDataStore::IsNewSession, false)) return false;
    PlayerDataStore::IncreasePlayGameCount();
    return true;
}

// Returns the hub, or on the very first start the scene that plays the tutorial song.
std::string HomeController::FirstScene() const {
    if (PlayerDataStore::GetPlayGameCount() != 1 || GameConfig::IS_GO_TO_SCENE_GAME_IN_FIRST_TIME != 1)
        return SCENE_MODE_SELECT();
    LevelController& level = TheLevel();
    const std::string& id = GameConfig::TUTORIAL_SONG_ID;
    const int lesson = id.empty() ? -1 : level.GetCurrentSongIndex(id);
    if (lesson >= 0) {
        level.currentSongId = lesson;
        level.gameMode = GameMode::FreePlay;
        PlayerDataStore::IsFirstTutorialPlay = true;
    }
    return level.GetSceneGameName();
}

// ---- waiting for the song catalogue

static void ShowDownloadProgress(float progress) {
    if (progress <= 0) return;
    const std::string label = Translate("Loading Song Data");
    SceneLoading::Instance().ShowCustomLoadingText(Format("{}: {:0.00}%", label, progress * 100));
}

Routine HomeController::WaitForSongData() {
    co_yield NextFrame(); // by then the catalogue may be loaded
    const auto& loader = SongDataLoaderController::ins;
    if (!loader || loader->isDownloadedSongData) co_return;
    LoadingScreen::Show();
    SceneLoading::Instance().OfferToSkipDownload(Translate("Loading Song Data"),
                                                 {this, [this] { isSkipDownloadSongData = true; }});
    loader->onProgress = {this, ShowDownloadProgress};
    co_yield Until{[this] { return !loader || loader->isDownloadedSongData || isSkipDownloadSongData; }};
    if (loader) loader->onProgress = {};
    LoadingScreen::Hide();
}

// ---- the ad at the start

void HomeController::LoadAndShowOpenAds() {
    AppOpenAdsManager::AppOpen_LoadAds({this, [this] { OnOpenAdLoaded(); }});
}

void HomeController::OnOpenAdLoaded() {
    isOpenAdWaitOver = true;
    if (!isStartupDone) AppOpenAdsManager::AppOpen_ShowAdIfAvailable(false);
}

// ---- leaving the screen

void HomeController::EnterGame() {
    if (!nextSceneLoad) return LoadScene(SCENE_MODE_SELECT());
    AudioManager2::Instance().PlaySFX("clickText");
    if (nextSceneLoad->name != SCENE_MODE_SELECT()) LoadingScreen::Show(); // hides that a song is being prepared
    ActivateLoadedScene();
}

void HomeController::OnLoadFreePlayScene(std::string screenType, std::string screenId) {
    StartRoutine(FollowBanner(std::move(screenType), std::move(screenId)));
}

// Waits for the song catalogue, as the banner may advertise songs that are new in it. New players go to the tutorial
// song first, and can come back to the banner afterwards.
Routine HomeController::FollowBanner(std::string screenType, std::string screenId) {
    co_yield WaitForSongData();
    const bool isLessonNext = nextSceneLoad && nextSceneLoad->name != SCENE_MODE_SELECT();
    if (!isLessonNext) {
        SelectForPage(screenType, screenId);
        ModeSelectController::preSubscene = screenType;
    }
    EnterGame();
}

REGISTER(HomeController)

}
