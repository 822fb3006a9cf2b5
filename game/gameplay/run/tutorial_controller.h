#pragma once
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/talk/dialog.h"

namespace turnsong {

class ReceptorRow;

// Teaches the lane game while the first song is sung, and waits: a note of the player's own that he lets pass stops the
// song, and a hand shows where to touch until he does. What is new is explained once each, and holding before each long
// note until he has held one: a tap on it isn't enough. Nobody can lose the lesson.
class TutorialController : public Component {
public:
    static bool IsGiven(); // the song that is played now is the lesson
    static void Finish();  // it was sung or skipped: the story goes on behind it and never leads back
    static void ShowKeys(const ReceptorRow&, std::string_view keys); // one a lane; only at a computer

protected:
    void Start() override;
    void Step() override;
    void LateStep() override;
    void Gone() override;

private:
    void LookAt(BoxBase&);
    void LookAtOpponent(BoxBase&);
    void TeachHolding(BoxBase&);
    void SayToHold();
    void WaitForHold();
    void EndHold();
    void ForgetNote();
    bool IsFingerOn(const BoxBase&) const;
    void OnTouchBox(const BoxBase&);
    void OnMissOrWrongTap();
    void ShowMarker(const char* path, const BoxBase* note); // may be about none
    void PlaceMarker();
    void Explain(const char* path, std::function<void()> after = nullptr);
    void Say(const char* path, std::function<void()> after = nullptr);
    void ReadOn();
    void GoOn();

    Ref<Object> currentHint;       // the hand, or what else marks a place
    Ref<const BoxBase> markedNote; // whose place that is, also after the window has taken another shape
    Ref<Dialog> talk;
    bool opponentHintShown = false, wrongTapHintShown = false;
    bool hasHeldNote = false;   // to its end, or nearly
    int longNoteExplained = 0;  // the last one that was spoken of
    Ref<BoxBase> noteToHold;    // the one that is spoken of: the song waits for a finger that stays on it
    double heldFor = 0;         // seconds, before the song goes on
    bool isNoteWaiting = false; // one of his own, while the song stands still
    bool areKeysShown = false;

    FIELDS(TutorialController, Component)
};

}
