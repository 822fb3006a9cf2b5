#pragma once
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/talk/dialog.h"

namespace turnsong {

class ReceptorRow;

// The tutorial, which runs during the first song. If the player doesn't hit a note, the song stops, and a hand shows
// where to touch until they do. Each new thing is explained once. Holding is explained at each long note until the
// player has held one; a tap isn't enough there. The player can't lose.
class TutorialController : public Component {
public:
    static bool IsTutorialRun(); // the current song is played as the tutorial
    // Call this when the tutorial was played or skipped. The story continues after it, and never comes back to it.
    static void Finish();
    // Labels the lanes with their keys, but only on desktop systems.
    static void ShowKeys(const ReceptorRow&, std::string_view keys);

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
    void ShowMarker(const char* path, const BoxBase* note); // `note` may be null
    void PlaceMarker();
    void Explain(const char* path, std::function<void()> after = nullptr);
    void Say(const char* path, std::function<void()> after = nullptr);
    void ReadOn();
    void GoOn();

    Ref<Object> currentHint;       // the hand, or another marker
    Ref<const BoxBase> markedNote; // the note that currentHint points at, even after the window is resized; may be null
    Ref<Dialog> talk;
    bool opponentHintShown = false, wrongTapHintShown = false;
    bool hasHeldNote = false;   // the player has held a long note for most of its length
    int longNoteExplained = 0;  // boxID of the last long note that was explained
    Ref<BoxBase> noteToHold;    // the long note that is being explained; the song waits for a finger that stays on it
    double heldFor = 0;         // seconds that a finger has stayed on noteToHold
    bool isNoteWaiting = false; // the song is paused until the player hits a note
    bool areKeysShown = false;

    FIELDS(TutorialController, Component)
};

}
