#pragma once
#include "game/flow/scene_controller.h"

namespace turnsong {

// Base class of scenes that play a song or show its result. It leads to another song, to the same one again, or home.
// Once the player is leaving, further presses are ignored.
class SongSceneController : public SceneController {
public:
    void OnBtnNextClick(); // at the end of a story week, shows the week's panel first
    void OnBtnClearWeekClick();
    virtual void NextLevel(); // goes home if there is nothing more to play
    void ReplayLevel();
    virtual void GoToHome();

    // For panels with a closing animation: ignores other buttons from now on, and calls `way` after the animation.
    void LeaveAfter(float seconds, void (SongSceneController::*way)());
    bool IsLeaving() const { return isLoadingScene; }

    void StartLoadNextLevel(); // loads the song's scene in the background

    // The mode in which another song follows: the current one, unless it has rising notes and they aren't unlocked for
    // that song.
    static GameMode ModeFor(const Song&);

protected:
    virtual void StopSong() {}                               // called when the player leaves the song
    virtual bool ShowWeekClearPanel() { return false; }      // returns false if there is no such panel
    virtual void EnterNextLevel() { ActivateLoadedScene(); } // called after the advert, if there is one
    virtual std::string GetReturnSceneName() const;          // where GoToHome leads; usually the list of songs

    void LeaveFor(SongPtr next);    // shows an advert while loading; null leads home
    void LeaveForSameSong(SongPtr); // for a song that LevelController has already selected; null leads home

    // Name of this run for analytics: the game mode, which is left out in Solo, and the index of the song
    static std::string ProgressionName();

private:
    Routine EnterSameSongRoutine();
    Routine GoToHomeRoutine(std::string scene);

    FIELDS(SongSceneController, SceneController)
    OPERATIONS(OnBtnNextClick, OnBtnClearWeekClick, NextLevel, ReplayLevel, GoToHome)
};

}
