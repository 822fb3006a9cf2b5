#pragma once
#include "engine/motion/animator.h"
#include "game/gameplay/run/lane_game.h"
#include "game/gameplay/stage/own_voices.h"
#include "game/gameplay/stage/stage_show.h"

namespace turnsong {

struct SongSetting;
namespace Vesk {
struct NoteEventItem;
}

// Runs a song, from its loading to its result. What hits and misses do, the notes on the lanes and the way that the stage
// is looked at are its bases.
//
// A mode is a class derived from this one. What is virtual is there for modes to replace; most need only a few steps.
// The tests have a small one, in mode_test.cpp.
//
//     where notes come from, and whose they are      ArrangeLines, ChooseLine
//     what is played, if not notes on lanes          HasLanes, MoveNotes, PlayNotes
//     which lane and which notes a touch means       GetLanePress, FindTouchableBoxes, or all of HandleTouch
//     what a hit, a miss and a wrong press do        HandleTouchSuccessNote, MissNote, MissPressButton
//     what is loaded                                 LoadLevelRoutine, or one of its steps
//     how the run ends, and where the way out leads  WinGame, gameOver, GoToResultScreen, GetReturnSceneName
class GameController : public TheOne<GameController, LaneGame> {
public:
    static inline auto& THIS = ins; // of the scene that is played

    StageShow show;               // what the stage plays before and after the song
    OwnVoices voices;             // of singers who don't sing as recorded
    float gameSpeed = 1;          // of everything, the music too
    float preRollRemaining = 0;   // seconds that notes travel before the music starts
    bool isUseCustomMap = false;  // the song is sung on another one's stage
    bool isLeavingToHome = false; // a tutorial has ended: there is no result

    // ---- start, pause and time
    void startGame();                   // once the music is there and the stage has shown its opening
    virtual void StopMusicAndRestart(); // ends that opening
    virtual void SkipAnimation() { show.Skip(); }
    virtual void PauseGame();
    virtual void ResumeGame(); // after another count-down
    void PauseTutorial();      // the song waits, and touches go on
    void ResumeTutorial();
    void WaitFor(const BoxBase&);         // pauses so at a note that was let pass
    virtual void SkipTime(float seconds); // ahead; what lies between happens at once
    virtual void SeekToTime(float time);  // anywhere
    virtual void RollBack(float seconds); // the song and its notes; then the player is safe for a while
    void LoadNoteTimeDelayConfig() override;
    void ResetPlayState(); // nothing is counted, and no note is on its way

    // ---- speed
    bool changeGameSpeed(float speed);
    void StartSlowMotion(); // notes take twice their time; the music plays on
    void FinishSlowMotion();
    void SetSlowMotionInTime(float seconds);

    // ---- what charts and stages ask for
    void HandleEvent(const Vesk::NoteEventItem&);
    void IgnoreNoteEventsGeneration();    // hits and misses set off nothing from now on
    virtual void AddTick(const MapData&); // who moves to the beat on a stage
    void RemoveTick(const MapData&);

    // ---- the end of the song: EndSong → what the stage shows → FinishSongAndWin → WinGame → GoToResultScreen
    void EndSong();
    virtual void KeepWin(); // what was won is stored before the stage shows anything: the game may be closed meanwhile
    virtual void FinishSongAndWin();
    virtual void WinGame();

    // ---- the end of the health: PreGameOver → what the stage shows → ShowGameOverScreen → CheckAndShowRevivalPopup,
    // and from there Revival, or gameOver → GoToResultScreen
    virtual void PreGameOver();
    virtual void ShowGameOverScreen();
    void CheckAndShowRevivalPopup();
    virtual void Revival(bool halfHealth);
    virtual void gameOver();
    void ResumeGameAndGetReward(); // from a pause, for an ad

    // ---- the result
    virtual void GoToResultScreen(GameResultType);
    virtual void WriteMatchResult(GameResultType); // what the result's scene shows
    void FillMatchRecord();                        // as of now: before anybody reads it
    virtual int ComputeCoinBonus(GameResultType);
    virtual int GetDefaultCoinReward(DifficultMode) const;

    // Modes with results of their own announce the play to the achievements; for others the result scene does.
    void RecordAndPushFinishedMatch();
    virtual void PushFinishedGameActivity();
    virtual void PushLostMatchActivity();

    ResourcePtr GetSinger() const; // who sings for the player, if somebody has chosen him; none: the song's own one

    // ---- leaving; see SongSceneController for the other ways
    void PreviousLevel();
    void NextLevel() override;
    void ReloadScene() override;        // another song was chosen
    void Fail(const std::string& what); // tells the player, and leads home

    // ---- for testers
    void DebugGameOver();
    virtual void DebugNextGame(int songIndex);
    void DebugReplayAs(GameMode); // the same song

protected:
    void Wake() override;
    void Start() override;
    void Step() override;
    void LateStep() override;
    void Gone() override;

    // ---- what a mode lays out
    virtual void FitCamerasToScreen() { FitCamerasTo(9 / 16.0f); }
    void FitCamerasTo(float aspect, float zoomOut = 1); // for which the scene is laid out
    void SetMainCameraSize(float size);
    virtual void OnScreenSizeChange(float factor);
    float authoredCameraSize = 0, authoredMapCameraSize = 0;

    // ---- the load, step by step; see game_controller_load.cpp
    virtual void initGame(SongPtr); // begins it
    virtual Routine LoadLevelRoutine(SongPtr);
    Routine PrepareLevelRoutine(SongPtr heard); // its second half: the stage is there
    virtual std::shared_ptr<MatchRecorder> CreateMatchRecorder(const Song&) const;
    void TakeStage(MapData&); // that is placed, or was always in the scene
    virtual void OnMapLoaded() {}
    virtual void StartIntroAnimations();
    void ClearStartEndAnimations();                            // nothing is shown before and after the song
    virtual Routine LoadCharacterRoutine(CharacterType place); // all its singers
    virtual void ApplySwapCharacter();
    virtual void ApplyDifficultyConfig();
    virtual void TakeHealthBar(const Template&); // that the player wears, or the stage
    virtual void EmptyHook() {}                  // at the end of the load

    // ---- what a mode plays otherwise
    void JumpTo(double time); // the song and its notes
    virtual Routine StartZoomRoutine();
    virtual void ResumeMapMedia();
    void ResumeAnimators(); // of the stage, which a pause has stopped
    virtual void GrantCoinBonus(GameResultType);
    virtual void GrantSongItemBonus(GameResultType); // tickets
    std::string GetReturnSceneName() const override;
    void StopSong() override;
    bool ShowWeekClearPanel() override;
    virtual bool HasSung() const; // the player: a note was hit or missed
    void EndPlay();               // or begin another one in the same scene

private:
    // time
    void AdvanceTime();
    void BeginCountdown(bool isResume); // one at a time
    Routine StartCountdownRoutine(bool isResume);
    Routine CountdownThenPlayRoutine(float wait);
    Routine PlayRoutine();      // the music, once the notes have come near enough
    void FastForward(float to); // what the stage does until then happens at once
    void OnAudioConfigurationChanged();
    void PauseFilms(); // of the stage

    // what charts ask for
    void PlayAnimationOf(CharacterType place, const std::string& animation);
    void ChangeCharacter(CharacterType place, const std::string& name);
    void ShowLyric(const Vesk::NoteEventItem&);

    // load and end
    Routine WatchLoad(Routine load);
    void PlaceStage(const SongSetting&);
    void TakeTimeBar();
    void OnDownloadSongFailed(const Song&);
    void OnResize();
    void ShowThen(const StageShow::Objects&, std::function<void()> then);
    bool EndFirstTutorial(StageShow::Objects& shown, const char* dialog);
    void AddDialog(StageShow::Objects& shown, const char* path);
    bool MayAdviseOnLatency() const;
    GameResultType ResultOfSong() const;
    void StartLoseSequence();
    void GoOnAfterRollBack();
    void SubmitPlayerPP(GameResultType);

    Ref<Object> opening; // that a fetched song begins with, however it is played
    Routine countdownRoutine;
    bool haveNotesMoved = false;
    bool isFitted = false;      // to the window, whatever shape that takes from then on
    bool hasSungBefore = false; // another song in this scene
    bool hasStarCome = false;   // for which he has watched an advert
    bool isStartZoomDone = false;
    std::vector<std::pair<Ref<Animator>, float>> pausedAnimatorSpeeds;

    FIELDS(GameController, LaneGame)
    OPERATIONS(SkipAnimation, PauseGame, ResumeGame, SkipTime, SeekToTime, changeGameSpeed, StartSlowMotion,
               FinishSlowMotion, SetSlowMotionInTime, LockFocusCharacter, UnlockFocusCharacter,
               SetTimeCameraFocusObject, PreviousLevel)
};

// The run, for those who ask it much; throws when there is none.
inline GameController& TheRun() { return *GameController::THIS; }

}
