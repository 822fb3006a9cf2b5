#pragma once
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "game/gameplay/rules/scroll_speed.h"
#include "game/gameplay/rules/spawn_book.h"
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/run/lane_line.h"
#include "game/gameplay/run/performance.h"
#include "game/gameplay/run/receptor_row.h"

namespace turnsong {

// Notes that come to lines on lanes, and the touches that they ask for. The run calls it twice in a frame: MoveNotes,
// then PlayNotes; what a touch or a miss sets off is told in lane_game_play.cpp. A mode without lanes says so in HasLanes,
// and has something else to play in both.
class LaneGame : public Performance, public ScrollSpeed, public IAutoPlaySkillObject {
public:
    // ---- set in the scene
    Ref<Object> boxsContainer;                  // carries the notes
    std::vector<Ref<Object>> defaulBoxPos;      // where they appear, one for each lane
    Ref<Object> topTransform, bottom1Transform; // where they come onto the screen and leave it
    TemplateWith<"BoxBase"> boxSquareTemplate, boxSquareLongTemplate;
    std::shared_ptr<Template> gDefaultTapArea; // a row of receptors
    TemplateWith<"TouchEffect"> touchEffectTemplate;
    bool isNoteDownToUp = false;  // notes rise
    bool isTwoZorbelMode = false; // both sides are players

    std::vector<LaneLine> lines;
    std::vector<Ref<BoxBase>> boxes; // on the lanes, in the order in which they came
    std::array<ReceptorRow, 2> rows; // at the player's line, and a second one in some modes
    bool canTouchedNote = true;

    Signal<BoxBase&> onTouchBox;

    // Then the player can't choose the height of the line.
    virtual bool IsHasNoteDownToUp() const { return isNoteDownToUp || isTwoZorbelMode; }

    // ---- speed
    float GetStartSpeed() const;
    void resetSpeed();
    void AddScrollSpeed(float delta, float seconds);
    void ChangeScrollSpeed(float factor, float seconds); // of the start speed

    // ---- notes and touches
    const LaneLine& LineOf(const BoxBase& box) const { return lines[box.lineIndex]; }
    TouchReach GetTouchReach() const;
    float GetMultiTouchArea() const; // the judgement window
    virtual int GetLanePress(float x) const { return lines[0].LaneAt(x); }
    virtual void HandleLinePress(const LaneLine&, Vec2 touch); // each press: for lucky items, and if it met no note
    void PushObjectPreventTouchDown(Collider*);                // takes touches within it until all fingers are up
    bool IsCovered(const Touch&) const;                        // by one of those
    void AutoPlay() override;                                  // notes play themselves
    void StopAutoPlay() override;
    bool IsPlayingItself() const;

    // ---- a touch, from its begin to its end: see lane_game_play.cpp
    void TouchBox(BoxBase&);
    void HoldBox(BoxBase&, float length); // units that its head has passed the line
    void EndTouch(BoxBase&);

    // ---- a hit, in the order in which a touch calls these, after TruePressButton
    virtual void HandleTouchSuccessNote(BoxBase&);         // health; not when the stage has taken the touch
    virtual BonusState PlayBoxTouchedEffectText(BoxBase&); // judges the player's touch, counts it and shows the word
    virtual void OnTouchedBox(BoxBase&);
    virtual void HandleEndTouchSuccessNote(BoxBase&); // health for what was held of a long note
    BonusState JudgeBoxPosition(const BoxBase&) const;

    // ---- what isn't hit
    virtual void OnBoxTriggerPrefectLine(BoxBase&);          // any note, when it reaches its line
    virtual void MissNote(const BoxBase&);                   // too late for a touch
    virtual void HandleMissNote(BoxBase&) {}                 // too late, where both sides are players
    virtual void MissPressButton(const LaneLine&, int lane); // there was no note

    // ---- receptors and splashes
    void PlayTouchAnim(const LaneLine&, int lane);
    void PlayTouchAnimMiss(const LaneLine&, int lane);
    void StartLoopTouchAnim(const BoxBase&);
    void StopLoopTouchAnime(const BoxBase&);
    void addTouchEffect(const BoxBase&); // a hold of the lane goes on with it
    virtual void SetTapAreaTransparent();
    virtual void ChangeTapArea(const Template&);
    virtual void UpdateTapAreaPosition(float seconds); // the rows slide to their heights
    virtual void ShowTapAreas();                       // from below the screen, when they were hidden
    virtual void LoadTapAreaPositionConfig();
    void LoadNoteTimeDelayConfig() override;
    virtual float CalculateTapAreaPositionY() const;

protected:
    // ---- what a mode lays out
    virtual bool HasLanes() const { return true; }               // else there are no lines, notes and receptors
    virtual void ArrangeLines();                                 // into `lines`
    virtual float UsualSpeed() const { return defaultBoxSpeed; } // of notes, to which charts add theirs
    virtual bool HasSecondTapArea() const { return isNoteDownToUp || isTwoZorbelMode; }
    virtual int ChooseLine(bool isPlayerNote) const { return 0; } // to which the note comes
    virtual Routine SetupTapAreasRoutine();
    virtual void PrewarmPools(); // makes ahead what the song will need at once
    bool IsForPlayer(const BoxBaseData&) const;
    bool HasPlayerNotes() const; // in the whole song

    // ---- a frame
    virtual void MoveNotes(float seconds); // while the song plays: those that are due come, and all go on
    virtual void PlayNotes();              // always: what follows from where they are, and from the touches
    virtual void HandleTouch();
    virtual void FindTouchableBoxes(const LaneLine&, float x, bool isHolding); // into `touchable`
    virtual void TouchBoxAtLine(BoxBase& box) { TouchBox(box); }
    bool HasPassedUntouchedBox(const LaneLine&) const;
    void ForgetCovers();         // once all fingers are up
    void JudgeAt(double moment); // of Clock::Real, in this frame or a little before it

    // ---- other times and places
    void PlaceNotes(); // all anew, after a change of speed or time
    void ClearNotes(); // from the lanes
    void PlaceLaneKeys();
    virtual std::vector<Vec2> LaneKeyPlaces() const; // in the world, that the lane keys touch
    Vec3 BonusTextPlace() const override;

    std::vector<BoxBase*> touchable;                   // what a touch can mean, the first choice in front
    std::vector<Ref<BoxBase>> collected;               // under the fingers of this frame
    float tapAreaPositionY = 0, tapArea2PositionY = 0; // where the rows belong
    float screenSizeRatio = 1;                         // of the camera's size to the authored one
    double scrollLag = 0;                              // seconds that slow motion has held the notes back

private:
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
    void TurnSpeedTo(float speed, float seconds);
    void ScrollNotes(); // to where they are now
    void PlayBox(BoxBase&);
    void MissBox(BoxBase&);
    bool PlaysItself(const BoxBase&) const;
    void Sing(const BoxBase&, void (Character::*how)(int));
    bool HasPlayerBoxOnScreen() const;
    void TakeReceptors();
    const std::shared_ptr<Template>& StageReceptors() const; // its own, or the usual ones
    void TakeNoteSkin();

    // pools
    GameObjectPool& GetBoxPool(const Look&);
    GameObjectPool& SplashPool(const Template&);
    const Template* SplashOf(const BoxBase&) const; // none: there is no splash
    void PrewarmNotes(const Look&, NoteLength);

    // touches
    const LaneLine* FindLine(Vec2 touch, bool isNew) const;
    void Press(const LaneLine&, Vec2 point); // of the touchable notes the first
    void Hold(bool isLast);                  // all of them; a finger that was lifted held them until then

    Pools boxPools;         // by tag, with "-long" for long ones
    Pools touchEffectPools; // by the effects' ids
    double judgedTime = 0;  // of the song: when the touch happened that is judged now
    SpawnBook spawnBook;
    int consumedNoteCount = 0; // spawned or dropped
    int lastSpawnedID = 0;
    int lastTouchedID = 0;  // the newest note that was touched
    std::string lastHitTag; // of the player's last hit

    std::vector<const Touch*> touchesByTime; // of this frame
    std::vector<Ref<BoxBase>> heldBoxes;     // under the fingers of the last frame
    std::vector<Ref<Collider>> touchDownBlockers;

    FIELDS(LaneGame, Performance, boxsContainer, defaulBoxPos, topTransform, bottom1Transform, boxSquareTemplate,
           boxSquareLongTemplate, gDefaultTapArea, touchEffectTemplate, isNoteDownToUp, isTwoZorbelMode)
};

}
