#pragma once
#include "engine/input/input.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "game/flow/song_scene_controller.h"
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/rules/judging.h"
#include "game/gameplay/rules/scroll_speed.h"
#include "game/gameplay/rules/song_clock.h"
#include "game/gameplay/rules/spawn_book.h"
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/run/lane_line.h"
#include "game/gameplay/run/outfit.h"
#include "game/gameplay/run/receptor_row.h"
#include "game/gameplay/run/run_display.h"
#include "game/gameplay/stage/stage_show.h"
#include "game/gameplay/stage/stage_view.h"
#include "game/progression/record/match_recorder.h"
#include "game/progression/record/player_pp_system.h"

namespace turnsong {

struct SongSetting;
class TextScoreBonusEffect;
namespace Vesk {
struct NoteEventItem;
}

enum class GameState {
    PREPARING, // loading, or counting down
    PLAYING,
    PAUSE,
    GAME_OVER,     // the health is gone; a revival leads back
    PRE_GAME_OVER, // the song has ended, or the run is being left
    PAUSE_TUTORIAL // the song waits for a touch
};

// Runs a song on the lanes, from its loading to its result. It is where the parts of the lane game meet: what it
// counts, how fast notes travel and how the stage is looked at are its bases; lines, notes, receptors and shows are its
// members.
//
// Step is the road of a frame: the song's time → notes that are due → lines scroll → touches → notes that have passed.
// What a touch or a miss sets off is told in game_controller_play.cpp.
//
// A mode is a class derived from this one. What is virtual is there for modes to replace; most need only a few steps.
// The tests have a small one, in mode_test.cpp.
//
//     where notes come from, and whose they are      ArrangeLines, ChooseLine
//     which lane and which notes a touch means       GetLanePress, FindTouchableBoxes, or all of HandleTouch
//     what a hit, a miss and a wrong press do        HandleTouchSuccessNote, MissNote, MissPressButton
//     what is loaded                                 LoadLevelRoutine, or one of its steps
//     how the run ends, and where the way out leads  WinGame, gameOver, GoToResultScreen, GetReturnSceneName
class GameController : public TheOne<GameController, SongSceneController>,
                       public RunCounts,
                       public ScrollSpeed,
                       public StageView,
                       public IAutoPlaySkillObject {
public:
    static inline auto& THIS = ins;    // of the scene that is played
    static inline bool notDie = false; // for testers

    // ---- set in the scene
    Ref<MusicController> musicController;
    Ref<RunDisplay> gameUI;
    Ref<HealthBar> healthBar;
    Ref<Object> boxsContainer;                  // carries the notes
    std::vector<Ref<Object>> defaulBoxPos;      // where they appear, one for each lane
    Ref<Object> topTransform, bottom1Transform; // where they come onto the screen and leave it
    std::shared_ptr<Template> boxSquareTemplate, boxSquareLongTemplate;
    std::shared_ptr<Template> gDefaultTapArea; // a row of receptors
    std::shared_ptr<Template> touchEffectTemplate, defaultTextScoreBonusEffect;
    bool isNoteDownToUp = false;  // notes rise
    bool isTwoZorbelMode = false; // both sides are players

    // ---- the run
    GameState gameState = GameState::PREPARING;
    std::string songID;
    SongClock clock;
    std::vector<LaneLine> lines;
    std::vector<Ref<BoxBase>> boxes; // on the lanes, in the order in which they came
    std::array<ReceptorRow, 2> rows; // at the player's line, and a second one in some modes
    StageShow show;                  // what the stage plays before and after the song
    Outfit outfit;                   // that the player wears
    std::shared_ptr<MatchRecorder> matchRecorder = std::make_shared<MatchRecorder>();
    PlayerPPSystem playerPPSystem;
    float gameSpeed = 1;        // of everything, the music too
    float undyingUntil = 0;     // seconds of the song until which no health is lost
    float preRollRemaining = 0; // seconds that notes travel before the music starts
    bool hasStarted = false;    // the first count-down has begun
    bool isLevelLoaded = false;
    bool canTouchedNote = true;
    bool isDataSwap = false;          // the chart has the sides the other way round
    bool isLeavingToHome = false;     // a tutorial has ended: there is no result
    StageTuning tuning;               // of the stage at this difficulty; the stage may change it while it plays
    float hpBonusByLongNoteRatio = 1; // of what a held note heals

    Signal<BoxBase&> onTouchBox;
    Signal<> onMissOrWrongTapBox;

    bool isPlaying() const { return gameState == GameState::PLAYING; }
    int Difficulty() const;
    // Then the player can't choose the height of the line.
    virtual bool IsHasNoteDownToUp() const { return isNoteDownToUp || isTwoZorbelMode; }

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
    void SeekToTime(float time);          // anywhere
    void RollBack(float seconds);         // the song and its notes; then the player is safe for a while
    void ResetPlayState();                // nothing is counted, and no note is on its way

    // ---- speed
    float GetStartSpeed() const;
    void resetSpeed();
    void AddScrollSpeed(float delta, float seconds);
    void ChangeScrollSpeed(float factor, float seconds); // of the start speed
    bool changeGameSpeed(float speed);
    void StartSlowMotion(); // notes take twice their time; the music plays on
    void FinishSlowMotion();
    void SetSlowMotionInTime(float seconds);

    // ---- notes and touches
    const LaneLine& LineOf(const BoxBase& box) const { return lines[box.lineIndex]; }
    TouchReach GetTouchReach() const;
    float GetMultiTouchArea() const;        // the judgement window
    virtual float GetBoxTimeOffset() const; // seconds that notes come later than the chart says
    virtual int GetLanePress(float x) const { return lines[0].LaneAt(x); }
    virtual void HandleLinePress(const LaneLine&, Vec2 touch); // each press: for lucky items, and if it met no note
    void PushObjectPreventTouchDown(Collider*);                // takes touches within it until all fingers are up
    void AutoPlay() override;                                  // notes play themselves
    void StopAutoPlay() override;

    // ---- a touch, from its begin to its end: see game_controller_play.cpp
    void TouchBox(BoxBase&);
    void HoldBox(BoxBase&, float length); // units that its head has passed the line
    void EndTouch(BoxBase&);

    // ---- a hit, in the order in which a touch calls these
    virtual void TruePressButton(bool isOpponent);         // the voices are heard again
    virtual void HandleTouchSuccessNote(BoxBase&);         // health; not when the stage has taken the touch
    virtual BonusState PlayBoxTouchedEffectText(BoxBase&); // judges the player's touch, counts it and shows the word
    void AddScore(int amount);                             // when the touch ends; that of a short note ends at once
    virtual void OnTouchedBox(BoxBase&);
    virtual void HandleEndTouchSuccessNote(BoxBase&); // health for what was held of a long note

    BonusState JudgeBoxPosition(const BoxBase&) const;
    void PlayBoxTouchedEffectTextByState(BonusState, const Template* own = nullptr, const std::string& late = "");
    virtual void updateScore(int score);

    // ---- what isn't hit
    virtual void OnBoxTriggerPrefectLine(BoxBase&);                            // any note, when it reaches its line
    virtual void MissNote(const BoxBase&);                                     // too late for a touch
    virtual void HandleMissNote(BoxBase&) {}                                   // the same where both sides are players
    virtual void MissPressButton(const LaneLine&, int lane);                   // there was no note
    void ApplyMissPenalty(int lane, float damage, const std::string& noteTag); // of both: health, combo, voices, singers
    void DecreaseHP(float amount, int minimum);
    void ResetHpReduceWhenMissNote(); // to what the stage takes at this difficulty
    void ResetHPReduceWhenPressWrongNote();
    virtual bool IsUnDying() const;
    void OnUpdateAccuracy(); // both tell the stage
    void OnUpdateHealthBar();

    // ---- receptors and splashes
    void PlayTouchAnim(const LaneLine&, int lane);
    void PlayTouchAnimMiss(const LaneLine&, int lane);
    void StartLoopTouchAnim(const BoxBase&);
    void StopLoopTouchAnime(const BoxBase&);
    void addTouchEffect(const BoxBase&, bool isRemembered); // a hold of the lane goes on with it
    virtual void SetTapAreaTransparent();
    virtual void ChangeTapArea(const Template&);
    virtual void UpdateTapAreaPosition(float seconds); // the rows slide to their heights
    void ShowTapAreas();                               // from below the screen, when they were hidden
    virtual void LoadTapAreaPositionConfig();
    void LoadNoteTimeDelayConfig(); // of the output that is connected now
    virtual float CalculateTapAreaPositionY() const;

    // ---- what charts and stages ask for
    void HandleEvent(const Vesk::NoteEventItem&);
    void IgnoreNoteEventsGeneration();    // hits and misses set off nothing from now on
    virtual void AddTick(const MapData&); // who moves to the beat on a stage
    void RemoveTick(const MapData&);

    // ---- the end of the song: EndSong → what the stage shows → FinishSongAndWin → WinGame → GoToResultScreen
    void EndSong();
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
    virtual void ArrangeLines(); // into `lines`
    virtual bool HasSecondTapArea() const { return isNoteDownToUp || isTwoZorbelMode; }
    virtual int ChooseLine(bool isPlayerNote) const { return 0; } // to which the note comes
    virtual void FitCamerasToScreen() { FitCamerasTo(9 / 16.0f); }
    void FitCamerasTo(float aspect, float zoomOut = 1); // for which the scene is laid out
    void SetMainCameraSize(float size);
    virtual void OnScreenSizeChange(float factor);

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
    virtual Routine SetupTapAreasRoutine();
    virtual void PrewarmPools(); // makes ahead what the song will need at once
    void PrewarmTexts();         // of that, the texts of judgements
    virtual void ApplyDifficultyConfig();
    virtual void EmptyHook() {} // at the end of the load

    // ---- what a mode plays otherwise
    virtual void HandleTouch();
    virtual void FindTouchableBoxes(const LaneLine&, float x, bool isHolding); // into `touchable`
    virtual void TouchBoxAtLine(BoxBase& box) { TouchBox(box); }
    bool HasPassedUntouchedBox(const LaneLine&) const;
    void ClearNotes(); // from the lanes
    // In its place, ready to be played; none: no text is shown.
    virtual TextScoreBonusEffect* SpawnTextScoreBonusEffect(const Template* own);
    virtual Routine StartZoomRoutine();
    virtual void ResumeMapMedia();
    virtual void GrantCoinBonus(GameResultType);
    virtual void GrantSongItemBonus(GameResultType); // tickets
    std::string GetReturnSceneName() const override;
    void StopSong() override;
    bool ShowWeekClearPanel() override;
    void Report(const std::string& event) const; // of this run, to the analytics

    std::vector<BoxBase*> touchable;                   // what a touch can mean, the first choice in front
    std::vector<Ref<BoxBase>> collected;               // under the fingers of this frame
    float tapAreaPositionY = 0, tapArea2PositionY = 0; // where the rows belong
    float screenSizeRatio = 1;                         // of the camera's size to the authored one
    Vec3 bonusTextPosition, bonusTextScale{1, 1, 1};
    int nextBonusTextOrder = 120;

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

    // notes
    struct Look {
        std::shared_ptr<Template> original;
        std::string tag; // none: the usual look
        bool isLong;
    };
    void SpawnNotes(); // those that are due
    void SpawnNote(const BoxBaseDataPtr&);
    void SpawnBox(const BoxBaseDataPtr&, const Look&, float height, bool isPlayer, bool isShown);
    void CutLastNote(int lane, float end);
    SpawnLimits GetSpawnLimits() const;
    void PlaceNotes();  // all anew, after a change of speed or time
    void ScrollNotes(); // to where they are now
    void PlayNotes();   // what follows from where they are, and from the touches
    void PlayBox(BoxBase&);
    void MissBox(BoxBase&);
    bool PlaysItself(const BoxBase&) const;
    void Sing(const BoxBase&, void (Character::*how)(int));
    bool HasPlayerBoxOnScreen() const;

    // pools
    using Pools = std::unordered_map<std::string, std::unique_ptr<GameObjectPool>>;
    static GameObjectPool& PoolOf(Pools&, const std::string& key);
    GameObjectPool& GetBoxPool(const Look&);
    GameObjectPool& SplashPool(const Template&);
    GameObjectPool& TextPool(const Template&);
    Vec3 BonusTextPlace() const;
    static Object* Take(GameObjectPool&, const Template& original, Object* parent);
    const Template* SplashOf(const BoxBase&) const; // none: there is no splash
    const Template* UsualText() const;              // of judgements; none: they aren't shown
    void PrewarmNotes(const Look&, NoteLength);

    Pools boxPools;                         // by tag, with "-long" for long ones
    Pools touchEffectPools, bonusTextPools; // by the effects' ids

    // touches
    const LaneLine* FindLine(Vec2 touch, bool isNew) const;
    void Press(const LaneLine&, Vec2 point); // of the touchable notes the first
    void Hold(bool isLast);                  // all of them; a finger that was lifted held them until then
    void JudgeAt(double moment);             // of Clock::Real, in this frame or a little before it
    static bool IsPointInColliders(const std::vector<Ref<Collider>>&, Vec2 point);

    // load and end
    Routine WatchLoad(Routine load);
    void PlaceStage(const SongSetting&);
    void TakeNoteSkin();
    void TakeHealthBar(const Template&);
    void TakeTimeBar();
    void OnDownloadSongFailed(const Song&);
    void EndPlay();
    void OnResize();
    void PlaceLaneKeys();
    void ShowThen(const StageShow::Objects&, std::function<void()> then);
    bool EndFirstTutorial(StageShow::Objects& shown, const char* dialog);
    void AddDialog(StageShow::Objects& shown, const char* path);
    bool MayAdviseOnLatency() const;
    void StartLoseSequence();
    void GoOnAfterRollBack();
    void SubmitPlayerPP(GameResultType);

    Routine countdownRoutine;
    bool haveNotesMoved = false;
    double scrollLag = 0;  // seconds that slow motion has held the notes back
    double judgedTime = 0; // of the song: when the touch happened that is judged now
    SpawnBook spawnBook;
    int consumedNoteCount = 0; // spawned or dropped
    int lastSpawnedID = 0;
    int lastTouchedID = 0;  // the newest note that was touched
    std::string lastHitTag; // of the player's last hit

    std::vector<const Touch*> touchesByTime; // of this frame
    std::vector<Ref<BoxBase>> heldBoxes;     // under the fingers of the last frame
    std::vector<Ref<Collider>> touchDownBlockers;

    float authoredCameraSize = 0, authoredMapCameraSize = 0;
    float noteTimeDelay = 0; // milliseconds, as the player has set it
    bool isStartZoomDone = false;
    std::vector<std::pair<Ref<Animator>, float>> pausedAnimatorSpeeds;

    FIELDS(GameController, SongSceneController, musicController, gameUI, healthBar, boxsContainer, defaulBoxPos,
           topTransform, bottom1Transform, boxSquareTemplate, boxSquareLongTemplate, gDefaultTapArea,
           touchEffectTemplate, defaultTextScoreBonusEffect, isNoteDownToUp, isTwoZorbelMode, background, mainCamera,
           mapCamera)
    OPERATIONS(SkipAnimation, PauseGame, ResumeGame, SkipTime, SeekToTime, changeGameSpeed, StartSlowMotion,
               FinishSlowMotion, SetSlowMotionInTime, LockFocusCharacter, UnlockFocusCharacter,
               SetTimeCameraFocusObject, PreviousLevel)
};

// The run, for those who ask it much; throws when there is none.
inline GameController& TheRun() { return *GameController::THIS; }

}
