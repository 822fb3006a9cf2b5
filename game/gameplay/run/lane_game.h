#pragma once
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "game/gameplay/rules/scroll_speed.h"
#include "game/gameplay/rules/spawn_filter.h"
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/run/judgement_line.h"
#include "game/gameplay/run/performance.h"
#include "game/gameplay/run/receptor_row.h"

namespace turnsong {

// The core of the lane game: notes that travel along lanes to a judgement line, and the touches that hit them. Each
// frame, GameController calls MoveNotes, if the song plays, and then PlayNotes. lane_game_play.cpp shows what a hit or
// a miss sets off. A mode without lanes returns false from HasLanes, and overrides MoveNotes and PlayNotes with its own
// gameplay.
class LaneGame : public Performance, public ScrollSpeed, public IAutoPlaySkillObject {
public:
    // ---- set in the scene
    Ref<Object> boxsContainer;                  // parent of the notes; scrolls them by moving
    std::vector<Ref<Object>> defaulBoxPos;      // where notes appear, one marker per lane
    Ref<Object> topTransform, bottom1Transform; // where notes enter and leave the screen
    TemplateWith<"BoxBase"> boxSquareTemplate, boxSquareLongTemplate;
    std::shared_ptr<Template> gDefaultTapArea; // the receptor row, unless the stage has its own
    TemplateWith<"TouchEffect"> touchEffectTemplate;
    bool isNoteDownToUp = false;  // notes rise instead of falling
    bool isTwoZorbelMode = false; // a duel: both sides are played by touch

    std::vector<JudgementLine> lines;
    std::vector<Ref<BoxBase>> boxes; // notes on the lanes, in the order in which they appeared
    std::array<ReceptorRow, 2> rows; // receptors at the player's line, and a second row in some modes
    bool canTouchedNote = true;

    Signal<BoxBase&> onTouchBox;

    // True if the mode sets the height of the judgement line, and not the player.
    virtual bool IsHasNoteDownToUp() const { return isNoteDownToUp || isTwoZorbelMode; }

    // ---- speed
    float GetStartSpeed() const;
    void resetSpeed();
    void ChangeSpeed(float unitsPerSecond);
    void AddScrollSpeed(float delta, float seconds);
    void ChangeScrollSpeed(float factor, float seconds); // `factor` of the start speed

    // ---- notes and touches
    const JudgementLine& LineOf(const BoxBase& box) const { return lines.at(std::size_t(box.lineIndex)); }
    TouchReach GetTouchReach() const;
    float GetMultiTouchArea() const; // the judgement window, in units
    virtual int GetLanePress(float x) const { return lines[0].LaneAt(x); }
    // Called for every press on a line. Catches lucky items, and penalises a press that hit no note.
    virtual void HandleLinePress(const JudgementLine&, Vec2 touch);
    // Notes ignore touches inside this collider until all fingers are lifted.
    void PushObjectPreventTouchDown(Collider*);
    bool IsTouchBlocked(const Touch&) const; // by a collider of PushObjectPreventTouchDown
    void AutoPlay() override;                // the game hits the player's notes until StopAutoPlay
    void StopAutoPlay() override;
    bool IsAutoPlaying() const;

    // ---- a touched note, from press to release: see lane_game_play.cpp
    void TouchBox(BoxBase&);
    void HoldBox(BoxBase&, float length); // `length`: units that its head is past the line
    void EndTouch(BoxBase&);

    // ---- the steps of a hit, in the order of their calls; TruePressButton comes first
    virtual void HandleTouchSuccessNote(BoxBase&); // changes the health; skipped if the stage reacts to the hit instead
    virtual BonusState PlayBoxTouchedEffectText(BoxBase&); // judges and counts the player's hit, and shows the result
    virtual void OnTouchedBox(BoxBase&);
    virtual void HandleEndTouchSuccessNote(BoxBase&); // heals for the held part of a long note
    BonusState JudgeBoxPosition(const BoxBase&) const;

    // ---- notes at their line, and misses
    virtual void OnBoxTriggerPrefectLine(BoxBase&); // called when a note with isMustTouch reaches its line
    virtual void MissNote(const BoxBase&);          // called when the player misses a note
    virtual void HandleMissNote(BoxBase&) {}        // replaces MissNote in a duel
    virtual void MissPressButton(const JudgementLine&, int lane); // called for a press that hit no note

    // ---- receptors and splashes
    void PlayTouchAnim(const JudgementLine&, int lane);
    void PlayTouchAnimMiss(const JudgementLine&, int lane);
    void StartLoopTouchAnim(const BoxBase&);
    void StopLoopTouchAnime(const BoxBase&);
    void addTouchEffect(const BoxBase&); // shows a splash, which also animates the hold if the note is then held
    virtual void SetTapAreaTransparent();
    virtual void ChangeTapArea(const Template&);
    virtual void UpdateTapAreaPosition(float seconds); // slides the rows to their heights
    virtual void ShowTapAreas();                       // hidden rows slide in from below the screen
    virtual void LoadTapAreaPositionConfig();
    void LoadNoteTimeDelayConfig() override;
    virtual float CalculateTapAreaPositionY() const;

protected:
    // ---- the layout of a mode
    virtual bool HasLanes() const { return true; }               // if false, there are no lines, notes and receptors
    virtual void ArrangeLines();                                 // fills `lines`
    virtual float UsualSpeed() const { return defaultBoxSpeed; } // scroll speed before the chart's own offset
    virtual bool HasSecondTapArea() const { return isNoteDownToUp || isTwoZorbelMode; }
    virtual int ChooseLine(bool isPlayerNote) const { return 0; } // index in `lines` for a new note
    virtual Routine SetupTapAreasRoutine();
    virtual void PrewarmPools(); // creates as many objects in advance as the song needs at the same time
    bool IsForPlayer(const BoxBaseData&) const;
    bool HasPlayerNotes() const; // false if the player has no note in the whole song

    // ---- each frame
    virtual void MoveNotes(float seconds); // only while the song plays: spawns new notes, and scrolls all
    virtual void PlayNotes();              // in every frame: handles touches, and notes that reach or pass their line
    virtual void HandleTouch();
    virtual void FindTouchableBoxes(const JudgementLine&, float x, bool isHolding); // fills `touchable`
    virtual void TouchBoxAtLine(BoxBase& box) { TouchBox(box); }
    bool HasPassedUntouchedBox(const JudgementLine&) const;
    void ClearTouchBlockers(); // unblocks touches once all fingers are lifted
    // From now on, touches are judged by where the notes were at this moment. It is a Clock::Real time, and may be a
    // little before this frame began.
    void SetJudgedMoment(double moment);

    // ---- positions
    void PlaceNotes(); // repositions all notes after a change of speed or time
    void ClearNotes();
    void PlaceLaneKeys();
    virtual std::vector<Vec2> LaneKeyPlaces() const; // world positions that the keyboard's lane keys touch
    Vec3 BonusTextPlace() const override;

    int touchingFinger = 0;                            // finger of the current touch
    std::vector<BoxBase*> touchable;                   // notes that the current touch can hit, best match first
    std::vector<Ref<BoxBase>> collected;               // notes under this frame's fingers
    float tapAreaPositionY = 0, tapArea2PositionY = 0; // heights of the two rows, for a screenSizeRatio of 1
    float screenSizeRatio = 1;                         // current size of the main camera, divided by its authored size
    double scrollLag = 0;                              // seconds that slow motion has held the notes back

private:
    // notes
    struct Look {
        std::shared_ptr<Template> original;
        std::string tag; // empty for plain notes
        bool isLong;
    };
    void SpawnNotes();
    void SpawnNote(const BoxBaseDataPtr&);
    void SpawnBox(const BoxBaseDataPtr&, const Look&, float height, bool isPlayer, bool isShown);
    void CutLastNote(int lane, float end);
    SpawnLimits GetSpawnLimits() const;
    void TurnSpeedTo(float speed, float seconds);
    void ScrollNotes();
    void PlayBox(BoxBase&);
    void MissBox(BoxBase&);
    bool IsAutoPlayed(const BoxBase&) const;
    void Sing(const BoxBase&, void (Character::*how)(int));
    bool HasPlayerBoxOnScreen() const;
    void TakeReceptors();
    const std::shared_ptr<Template>& StageReceptors() const; // the stage's own receptors, or gDefaultTapArea
    void TakeNoteSkin();

    // pools
    GameObjectPool& GetBoxPool(const Look&);
    GameObjectPool& SplashPool(const Template&);
    const Template* SplashOf(const BoxBase&) const; // null if the note has no splash
    void PrewarmNotes(const Look&, NoteLength);

    // touches
    const JudgementLine* FindLine(Vec2 touch, bool isNew) const;
    void Press(const JudgementLine&, Vec2 point); // hits the best match in `touchable`
    void Hold(bool isLast);                       // holds all of `touchable`; `isLast` if the finger was just lifted

    Pools boxPools;         // pools by note tag, with "-long" added for long notes
    Pools touchEffectPools; // by TouchEffect::id
    double judgedTime = 0;  // song time of the touch that is being judged
    SpawnFilter spawnFilter;
    int consumedNoteCount = 0; // notes spawned or dropped so far
    int lastSpawnedID = 0;
    int lastTouchedID = 0;  // highest boxID that was touched
    std::string lastHitTag; // note tag of the player's last hit

    std::vector<const Touch*> touchesByTime; // this frame's touches, oldest first
    std::vector<Ref<BoxBase>> heldBoxes;     // notes under the last frame's fingers
    std::vector<Ref<Collider>> touchDownBlockers;

    FIELDS(LaneGame, Performance, boxsContainer, defaulBoxPos, topTransform, bottom1Transform, boxSquareTemplate,
           boxSquareLongTemplate, gDefaultTapArea, touchEffectTemplate, isNoteDownToUp, isTwoZorbelMode)
};

}
