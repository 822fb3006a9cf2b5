#pragma once
#include "engine/motion/animator.h"
#include "game/gameplay/run/lane_game.h"
#include "game/gameplay/stage/own_voices.h"
#include "game/gameplay/stage/stage_show.h"

namespace turnsong {

struct RunSetup;
namespace Vesk {
struct NoteEventItem;
}

// Runs a song, from loading to the result. The base classes add the effects of hits and misses (Performance), the notes
// on the lanes (LaneGame) and the view of the stage (StageView).
//
// A game mode is a derived class that overrides some of the virtual functions; most modes override only a few.
// mode_test.cpp has a small example.
//
//     where notes come from, and who plays them      ArrangeLines, ChooseLine
//     what is played, if not notes on lanes          HasLanes, MoveNotes, PlayNotes
//     which lane and which notes a touch hits        GetLanePress, FindTouchableBoxes, or all of HandleTouch
//     what a hit, a miss and a wrong press do        HandleTouchSuccessNote, MissNote, MissPressButton
//     what is loaded                                 LoadLevelRoutine, or one of its steps
//     how the run ends, and which scene follows      WinGame, gameOver, GoToResultScreen, GetReturnSceneName
class GameController : public TheOne<GameController, LaneGame> {
public:
    static inline auto& THIS = ins; // the current scene's run; null if there is none

    StageShow show;               // what the stage plays before and after the song
    OwnVoices voices;             // plays the voices of singers who have their own, instead of the recorded ones
    float gameSpeed = 1;          // a factor for everything, including the music
    float preRollRemaining = 0;   // seconds until the music starts; notes already travel during this time
    bool isUseCustomMap = false;  // the song is played on another song's stage
    bool isLeavingToHome = false; // the first tutorial has ended, so no result is shown

    // ---- start, pause and time
    void startGame(); // starts the countdown; ignored until the music is ready and the stage's intro is over
    virtual void StopMusicAndRestart(); // ends the intro's music, then starts the game
    virtual void SkipAnimation() { show.Skip(); }
    virtual void PauseGame();
    virtual void ResumeGame(); // continues after another countdown
    void PauseTutorial();      // the song waits, but notes can still be touched
    void ResumeTutorial();
    void WaitFor(const BoxBase&);         // tutorial: pauses at a note that the player didn't hit
    virtual void SkipTime(float seconds); // skips ahead; events in between fire immediately
    virtual void SeekToTime(float time);  // jumps to any time, forwards or backwards
    virtual void RollBack(float seconds); // goes back; then misses cost no health for a while
    void LoadNoteTimeDelayConfig() override;
    void ResetPlayState(); // clears score, counts and notes

    // ---- speed
    bool changeGameSpeed(float speed);
    void StartSlowMotion(); // notes move at half speed; the music continues as before
    void FinishSlowMotion();
    void SetSlowMotionInTime(float seconds);

    // ---- events of charts and stages
    void HandleEvent(const Vesk::NoteEventItem&);
    void IgnoreNoteEventsGeneration();    // from now on hits and misses trigger no events
    virtual void AddTick(const MapData&); // makes the stage's dancers move to the beat
    void RemoveTick(const MapData&);

    // ---- the end of the song: EndSong → closing animation → FinishSongAndWin → WinGame → GoToResultScreen
    void EndSong();
    virtual void KeepWin(); // saves the result before the closing animation, in case the game is closed during it
    virtual void FinishSongAndWin();
    virtual void WinGame();

    // ---- no health left: PreGameOver → closing animation → ShowGameOverScreen → CheckAndShowRevivalPopup, then either
    // Revival, or gameOver → GoToResultScreen
    virtual void PreGameOver();
    virtual void ShowGameOverScreen();
    void CheckAndShowRevivalPopup();
    virtual void Revival(bool halfHealth);
    virtual void gameOver();
    void ResumeGameAndGetReward(); // call it after a click on a banner ad; the reward is a lucky star

    // ---- the result
    virtual void GoToResultScreen(GameResultType);
    virtual void WriteMatchResult(GameResultType); // stores what the result scene shows, and grants the rewards
    void FillMatchRecord();                        // brings matchRecorder up to date; call it before you read that
    virtual int ComputeCoinBonus(GameResultType);
    virtual int GetDefaultCoinReward(DifficultMode) const;

    // These report the run to the achievements. Call them only if the standard result scene doesn't follow, because it
    // does the same.
    void RecordAndPushFinishedMatch();
    virtual void PushFinishedGameActivity();
    virtual void PushLostMatchActivity();

    // The wardrobe item of the player's singer, which defines the singer's skills. Null if there is none, for example
    // because the player has taken the part of the song's own opponent.
    ResourcePtr GetSinger() const;

    // ---- leaving; see SongSceneController for the other ways
    void PreviousLevel();
    void NextLevel() override;
    void ReloadScene() override;        // for another song, or another attempt to load
    void Fail(const std::string& what); // shows the message, then goes home

    // ---- for testers
    void DebugGameOver();
    virtual void DebugNextGame(int songIndex);
    void DebugReplayAs(GameMode); // the same song in another mode

protected:
    void Wake() override;
    void Start() override;
    void Step() override;
    void LateStep() override;
    void Gone() override;

    // ---- cameras
    virtual void FitCamerasToScreen() { FitCamerasTo(9 / 16.0f); }
    void FitCamerasTo(float aspect, float zoomOut = 1); // `aspect`: width / height for which the scene was designed
    void SetMainCameraSize(float size);
    virtual void OnScreenSizeChange(float factor);
    float authoredCameraSize = 0, authoredMapCameraSize = 0;

    // ---- the steps of loading; for their order see game_controller_load.cpp
    virtual void initGame(SongPtr); // starts loading
    virtual Routine LoadLevelRoutine(SongPtr);
    Routine PrepareLevelRoutine(SongPtr heard); // second half of the load, once the stage is there
    virtual std::shared_ptr<MatchRecorder> CreateMatchRecorder(const Song&) const;
    void TakeStage(MapData&); // makes it the current stage; it must be in the scene
    virtual void OnMapLoaded() {}
    virtual void StartIntroAnimations();
    void ClearStartEndAnimations();                            // skips the animations before and after the song
    virtual Routine LoadCharacterRoutine(CharacterType place); // loads all singers of that place
    virtual void ApplySwapCharacter();
    virtual void ApplyDifficultyConfig();
    virtual void TakeHealthBar(const Template&); // replaces the default one with the player's or the stage's
    virtual void EmptyHook() {}                  // called at the end of the load

    // ---- more steps that modes can change or use
    void JumpTo(double time); // moves the song and its notes to this time
    virtual Routine StartZoomRoutine();
    virtual void ResumeMapMedia();
    void ResumeAnimators(); // continues the stage's animations after a pause
    virtual void GrantCoinBonus(GameResultType);
    virtual void GrantSongItemBonus(GameResultType); // grants tickets
    std::string GetReturnSceneName() const override;
    void StopSong() override;
    bool ShowWeekClearPanel() override;
    virtual bool HasPlayedNotes() const; // true once the player has hit or missed a note
    void EndPlay();                      // ends auto-play and used boosts; the same scene may then start the song again

private:
    // time
    void AdvanceTime();
    void BeginCountdown(bool isResume); // replaces a running countdown
    Routine StartCountdownRoutine(bool isResume);
    Routine CountdownThenPlayRoutine(float wait);
    Routine PlayRoutine();      // starts the music after the pre-roll
    void FastForward(float to); // immediately fires all events up to this time
    void OnAudioConfigurationChanged();
    void PauseFilms(); // pauses the stage's videos

    // events of charts
    void PlayAnimationOf(const std::string& place, const std::string& animation);
    void ChangeCharacter(const std::string& placeInChart, const std::string& name);
    void ShowLyric(const Vesk::NoteEventItem&);

    // loading, and the end of the run
    Routine WatchLoad(Routine load);
    void PlaceStage(const RunSetup&);
    void TakeTimeBar();
    void OnDownloadSongFailed(const Song&);
    void OnResize();
    void ShowThen(const StageShow::Objects&, std::function<void()> next);
    bool EndFirstTutorial(StageShow::Objects& shown, const char* dialog);
    void AddDialog(StageShow::Objects& shown, const char* path);
    bool MayAdviseOnLatency() const;
    GameResultType ResultOfSong() const;
    void StartLoseSequence();
    void GoOnAfterRollBack();
    void SubmitPlayerPP(GameResultType);

    Ref<Object> opening; // an intro from the song's download, shown in all game modes; may be null
    Routine countdownRoutine;
    bool haveNotesMoved = false;
    bool isFitted = false;             // the cameras were fitted to the window, and follow its size from now on
    bool hasPlayedBefore = false;      // the player has hit or missed notes before the song was restarted in this scene
    bool hasLuckyStarAppeared = false; // a lucky star appeared, for which the player had watched an ad
    bool isStartZoomDone = false;
    std::vector<std::pair<Ref<Animator>, float>> pausedAnimatorSpeeds;

    FIELDS(GameController, LaneGame)
    OPERATIONS(SkipAnimation, PauseGame, ResumeGame, SkipTime, SeekToTime, ChangeSpeed, changeGameSpeed,
               StartSlowMotion, FinishSlowMotion, SetSlowMotionInTime, LockFocusCharacter, UnlockFocusCharacter,
               SetTimeCameraFocusObject, PreviousLevel)
};

// The current run. Throws if there is none.
inline GameController& TheRun() { return *GameController::THIS; }

}
