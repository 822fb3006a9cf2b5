#pragma once
#include "game/flow/scene_controller.h"

namespace turnsong {

// A scene that plays a song or follows one, and the ways out of it: to the next song, to the one before, to the same one
// again, and home. One press, one way: who is leaving already can't be led elsewhere.
class SongSceneController : public SceneController {
public:
    void OnBtnNextClick(); // at the end of a story week, to its panel first
    void OnBtnClearWeekClick();
    virtual void NextLevel(); // home, when there is nothing more to play
    void ReplayLevel();
    virtual void GoToHome();

    // For a panel that closes with a movement: the press counts now, and leads away when that is over.
    void LeaveAfter(float seconds, void (SongSceneController::*way)());
    bool IsLeaving() const { return isLoadingScene; }

    void StartLoadNextLevel(); // the song's scene, ahead

protected:
    virtual void StopSong() {}                               // it is left for another one
    virtual bool ShowWeekClearPanel() { return false; }      // false: there is none
    virtual void EnterNextLevel() { ActivateLoadedScene(); } // it is there, and the advert over
    virtual std::string GetReturnSceneName() const;          // home, from here: the list of songs

    void LeaveFor(SongPtr next);    // with an advert while it loads; no song: home
    void LeaveForSameSong(SongPtr); // the session has it already; no song: home

    static std::string ProgressionName(); // of this run, for the analytics: its mode, and its song's place in the list

private:
    Routine EnterSameSongRoutine();
    Routine GoToHomeRoutine(std::string scene);

    FIELDS(SongSceneController, SceneController)
    OPERATIONS(OnBtnNextClick, OnBtnClearWeekClick, NextLevel, ReplayLevel, GoToHome)
};

}
