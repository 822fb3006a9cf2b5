#pragma once
#include "engine/scene/scenes.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/do_trigger.h"

namespace turnsong {

// Names of scenes that follow from the configuration: one screen of its own for each list of songs, or one for all.
struct ConfiguredScenes {
    ConfiguredScenes(int modeSelect3, int gameResult);
    static const ConfiguredScenes& Get(); // as the configuration was when it was first asked

    std::string HomeOf(GameMode) const; // where its songs are chosen

    bool hasHub; // one screen with all lists
    std::string modeSelect, gameResult;
};

// How a song's scene is entered.
struct SongStart {
    SongPtr song;
    GameMode mode = GameMode::FreePlay;
    SongPlay play;
    bool isContinueGame = false;          // the run goes on with its scores
    bool isChangeSceneAfterLoaded = true; // else it is only made ready, behind the loading screen
    bool isShowShortAds = false;
    bool isShowAdsBeforeScene = false; // as before other scenes
    Callback<> onLoadedSceneCb;
    Callback<float> onProgress; // 0 to 1
};

// Runs a scene, and leads from it to the next. The scenes in which songs are played stand in mode_table.h.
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
    std::vector<Ref<DoTrigger>> listTrigger; // what happens when it is left
    float delayTimeBeforeLoading = 0;        // seconds between that and the loading screen
    std::vector<Ref<Object>> subScenes;

    void LoadScene(std::string name);   // behind the loading screen; a second request is passed over
    void ChangeScene(std::string name); // at once
    virtual void ReloadScene();
    virtual void AllowActiveScene(); // lets a scene that was loaded ahead come up, after an ad if one is due

    // For lists of songs. Goes on once a song's stage is there; else the player is told, and stays. While a song is on
    // its way, further wishes are passed over.
    void PrepareSong(SongPtr, Callback<> then);
    void EnterSong(SongStart);
    bool IsOnItsWayOut() { return OfWholeScene().isLoadingScene; } // a song or another scene comes

    // The scene comes back with the sub-screen that was opened last; an empty name stands for that one.
    virtual void OpenSubScreen(std::string subScene);
    void OnCloseSubScreen();                               // it won't be opened next time
    static void ForgetSubScreen(const std::string& scene); // of another scene

    static void SetScreenOrientation(const std::string& scene);
    // Tells what went wrong. The player can try again, if there is a way to; else he stays, or goes home.
    static void DownloadSongFailPopup(const Song&, Callback<> tryAgain, bool goesHome = true);
    static bool IsSceneCanGetRewardFromBannerAd(const std::string& scene);

protected:
    // Derived ones call these two first. A scene that isn't ready at its start begins the loading screen anew.
    void Wake() override;
    void Start() override;

    Routine LoadSceneRoutine(std::string name);
    Routine LoadSongSceneRoutine(SongStart);
    void LoadAhead(const std::string& name); // in the background, held back
    void ActivateLoadedScene();              // without an ad

    std::shared_ptr<ComingScene> nextSceneLoad;
    bool isLoadingScene = false;
    std::string currentSubScreen;

private:
    SceneController& OfWholeScene();
    Routine LeaveScene();
    void StayAfterFailure(SongStart);
    Routine PrepareSongRoutine(SongPtr, Callback<> then);
    Routine WatchLoading(std::shared_ptr<ComingScene>);
    void TellFailure();

    bool isAdOver = false;

    FIELDS(SceneController, Component, listTrigger, delayTimeBeforeLoading, subScenes)
    OPERATIONS(LoadScene, ChangeScene, ReloadScene, AllowActiveScene, OpenSubScreen, OnCloseSubScreen)
};

}
