#pragma once
#include "engine/scene/scenes.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/do_trigger.h"

namespace turnsong {

// Names of scenes that depend on the configuration: there is either one screen for each song list, or a hub for all.
struct ConfiguredScenes {
    ConfiguredScenes(int modeSelect3, int gameResult);
    static const ConfiguredScenes& Get(); // uses the configuration at the time of the first call

    std::string HomeOf(GameMode) const; // the scene in which the player chooses the mode's songs

    bool hasHub; // there is one screen for all song lists
    std::string modeSelect, gameResult;
};

// Parameters for starting a song.
struct SongStart {
    SongPtr song;
    GameMode mode = GameMode::FreePlay;
    SongPlay play;
    bool isContinueGame = false;          // keeps the points that the player already has in this week
    bool isChangeSceneAfterLoaded = true; // if false, only prepares the song, and leaves the loading screen open
    bool isShowShortAds = false;          // if an advert is due, shows it while the song is prepared
    bool isShowAdsBeforeScene = false;    // if an advert is due, shows it just before the scene changes
    Callback<> onLoadedSceneCb;
    Callback<float> onProgress; // 0 to 1
};

// Controls a scene, and loads the next one. The scenes in which songs are played are listed in mode_table.cpp.
class SceneController : public Component {
public:
    static constexpr const char* SCENE_HOME = "Home";
    static constexpr const char* SCENE_EVENT_REGULAR = "EventRegular";
    static constexpr const char* SCENE_LEADERBOARD = "Leaderboard";
    static constexpr const char* SCENE_CHALLENGE_GAME_RESULT = "ChallengeGameResult";
    static constexpr const char* SCENE_TWO_ZORBEL_GAME_RESULT = "TwoZorbelGameResult";
    static constexpr const char* SCENE_FOOD_GAME_RESULT = "GameResultFood";
    static const std::string& SCENE_MODE_SELECT() { return ConfiguredScenes::Get().modeSelect; }
    static const std::string& SCENE_GAME_RESULT() { return ConfiguredScenes::Get().gameResult; }

    // ---- set in the scene
    std::vector<Ref<DoTrigger>> listTrigger; // triggered when the player leaves the scene
    float delayTimeBeforeLoading = 0;        // seconds between these triggers and the loading screen
    std::vector<Ref<Object>> subScenes;

    void LoadScene(std::string name);   // with the loading screen; ignored if a scene is already loading
    void ChangeScene(std::string name); // immediately, without the loading screen
    virtual void ReloadScene();
    virtual void AllowActiveScene(); // shows an advert if one is due, then switches to the loaded scene

    // For song lists: downloads the song's stage if it is missing, then calls `then`. If that fails, the player sees a
    // message and stays. Ignored while a song is being prepared, or a scene is being loaded.
    void PrepareSong(SongPtr, Callback<> then);
    void EnterSong(SongStart);
    bool IsLoadingNext() { return OutermostController().isLoadingScene; } // a song or another scene is being loaded

    // Opens a sub-screen, and remembers it for the next visit to this scene. An empty name opens the remembered one.
    virtual void OpenSubScreen(std::string subScene);
    void OnCloseSubScreen();                               // the sub-screen won't be opened again in the next visit
    static void ForgetSubScreen(const std::string& scene); // like OnCloseSubScreen, but for any scene

    static void SetScreenOrientation(const std::string& scene);
    static void OpenTitle(); // immediately, and turns the screen back after a wide song
    // Tells the player why a download failed, and offers another attempt if `tryAgain` is set. "OK" closes the dialog
    // and, if `goesHome` is set, leads to the home screen.
    static void DownloadSongFailPopup(const Song&, Callback<> tryAgain, bool goesHome = true);
    static bool IsSceneCanGetRewardFromBannerAd(const std::string& scene);

protected:
    // Overrides have to call these two first. Start hides the loading screen, so a scene that isn't ready yet has to
    // show it again.
    void Wake() override;
    void Start() override;

    Routine LoadSceneRoutine(std::string name);
    Routine LoadSongSceneRoutine(SongStart);
    void LoadAhead(const std::string& name); // loads a scene in the background, without switching to it
    void ActivateLoadedScene();              // switches to that scene without an advert

    std::shared_ptr<ComingScene> nextSceneLoad;
    bool isLoadingScene = false;
    std::string currentSubScreen;

private:
    SceneController& OutermostController();
    Routine LeaveScene();
    void LeaveAfterFailure(SongStart);
    Routine PrepareSongRoutine(SongPtr, Callback<> then);
    Routine WatchLoading(std::shared_ptr<ComingScene>);
    void TellFailure();

    bool isAdOver = false;

    FIELDS(SceneController, Component, listTrigger, delayTimeBeforeLoading, subScenes)
    OPERATIONS(LoadScene, ChangeScene, ReloadScene, AllowActiveScene, OpenSubScreen, OnCloseSubScreen)
};

}
