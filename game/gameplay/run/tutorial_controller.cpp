#include "game/gameplay/run/tutorial_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr int raisedOrder = 200;  // sorting order of the opponent's note while it is explained
constexpr int orderOfKeys = 201;  // above the notes, because the note that waits would hide its key
constexpr float heldShare = 0.6f; // once the player has held this share of a long note, they have understood it
// Seconds. Touches are blocked this long before the note to be explained comes within reach, in case a frame is slow.
constexpr float slowFrameTime = 1 / 30.0f;
constexpr double longestTap = 0.3; // seconds; a longer touch counts as holding

bool TutorialController::IsTutorialRun() {
    return TheLevel().IsTutorialSong() && (TheLevel().IsStoryMode() || PlayerDataStore::IsFirstTutorialPlay);
}

// The very first tutorial isn't part of the story, but counts for it, and leads to the page of the story's next week.
void TutorialController::Finish() {
    LevelController& level = TheLevel();
    const SongPtr song = level.GetCurrentSong();
    if (!song || level.GetWeekSong(song->week).size() > 1) return; // other songs of its week follow
    const GameMode story = level.IsStoryMode() ? level.gameMode : GameMode::StoryMode;
    level.SetWeekCompleteStatus(story, song->week, true);
    for (int next : LevelController::GetNextWeeksCanUnlock(song->week)) {
        if (!PlayerDataStore::IsFirstTutorialPlay) level.RememberUnlockedWeek(story, next);
        level.SetWeekUnlockStatus(story, next, true);
        if (!PlayerDataStore::IsFirstTutorialPlay) continue;
        level.currentWeek = next;
        level.screenName = ModeSelectController::preSubscene = NameOf(story);
    }
}

void TutorialController::Start() {
    TheRun().onTouchBox.Add(this, [this](BoxBase& box) { OnTouchBox(box); });
    TheRun().onMissOrWrongTapBox.Add(this, [this] { OnMissOrWrongTap(); });
    GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL = 0; // until the player has hit a note of their own
}

// The opponent's notes are shown again when the song is played without the tutorial.
void TutorialController::Gone() { GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL = 1; }

// ---- hints

void TutorialController::Step() {
    GameController& run = TheRun();
    if (currentHint) PlaceMarker();
    if (!run.isPlaying()) return noteToHold && !noteToHold->isTouched ? WaitForHold() : ReadOn();
    if (!std::exchange(areKeysShown, true)) ShowKeys(run.rows[0], "DFJK");
    run.canTouchedNote = true;
    if (isNoteWaiting || (noteToHold && !noteToHold->isTouched)) ForgetNote();
    for (std::size_t i = 0; run.isPlaying() && i < run.boxes.size(); ++i)
        if (run.boxes[i]) LookAt(*run.boxes[i]);
    if (noteToHold && noteToHold->isTouchEnded) EndHold();
}

// While a text is shown, notes can't be touched. This is set in each frame, because the end of a pause allows touches
// again.
void TutorialController::LateStep() {
    if (TheRun().gameState == GameState::PAUSE_TUTORIAL && !isNoteWaiting) TheRun().canTouchedNote = false;
}

void TutorialController::LookAt(BoxBase& box) {
    if (box.isOpponent) return LookAtOpponent(box);
    const TouchReach reach = TheRun().GetTouchReach();
    const NotePlace place = box.Place();
    if (box.IsLongNote() && box.holdLength > heldShare * box.sizeY) hasHeldNote = true;
    if (box.isTouched || !box.isMustTouch || place.HasPassed(reach)) return;
    if (box.IsLongNote() && !hasHeldNote && longNoteExplained != box.boxID) return TeachHolding(box);
    if (-place.ahead < reach.margin / 2) return;
    TheRun().WaitFor(box);
    isNoteWaiting = true;
    ShowMarker("tutorial-hand", &box);
}

void TutorialController::LookAtOpponent(BoxBase& box) {
    const bool isSeen = box.isShowNote && box.icon && box.Place().IsOnLine(TheRun().GetTouchReach());
    if (!isSeen || std::exchange(opponentHintShown, true)) return;
    const int order = std::exchange(box.icon->sortingOrder, raisedOrder);
    const auto lower = [note = Ref(&box), id = box.boxID, order] {
        if (note && note->boxID == id) note->icon->sortingOrder = order; // the object may show another note by now
    };
    ShowMarker("tutorial-warning", &box);
    Explain("tutorial-opponent-note", lower);
}

// The explanation comes first, so touches are ignored until the note has reached its line.
void TutorialController::TeachHolding(BoxBase& box) {
    GameController& run = TheRun();
    const NotePlace place = box.Place();
    const float soon = run.GetTouchReach().margin + slowFrameTime * run.boxSpeed;
    if (!place.HasReachedLine()) {
        if (place.ahead < soon) run.canTouchedNote = false;
        return;
    }
    longNoteExplained = box.boxID;
    run.WaitFor(box);
    noteToHold = &box;
    heldFor = 0;
    ShowMarker("tutorial-hold", &box);
    SayToHold();
}

// Rising notes have their line where the text usually is.
void TutorialController::SayToHold() {
    if (talk && talk->object->IsActive()) talk->SayAgain();
    else Say(TheRun().LineOf(*noteToHold).isRising ? "tutorial-long-note-rising" : "tutorial-long-note");
}

// A tap only repeats the explanation. The note is hit by a finger that stays.
void TutorialController::WaitForHold() {
    GameController& run = TheRun();
    if (run.gameState != GameState::PAUSE_TUTORIAL || The<Clock>().scale == 0) return;
    if (!IsFingerOn(*noteToHold)) {
        if (std::exchange(heldFor, 0) > 0) SayToHold();
        return;
    }
    heldFor += The<Clock>().delta;
    if (heldFor <= longestTap) return;
    run.canTouchedNote = true;
    run.TouchBox(*noteToHold);
}

bool TutorialController::IsFingerOn(const BoxBase& box) const {
    const JudgementLine& line = TheRun().LineOf(box);
    return std::ranges::any_of(The<Input>().touches, [&](const Touch& touch) {
        const Vec2 point = TheRun().mainCamera->ToWorld(touch.place);
        return !touch.IsTaken() && !touch.IsOver() && line.Takes(point) && line.LaneAt(point.x) == box.lane;
    });
}

// The explanation stays while the note is held, and a little longer if the player let go too early.
void TutorialController::EndHold() {
    noteToHold = nullptr;
    if (!talk || !talk->object->IsActive()) return;
    if (hasHeldNote) return talk->End();
    talk->autoRun = true;
    talk->SayAgain();
}

// Called when the song continues without the note, because a tester has skipped it.
void TutorialController::ForgetNote() {
    if (noteToHold) EndHold();
    GoOn();
}

void TutorialController::ShowKeys(const ReceptorRow& row, std::string_view keys) {
    const auto labels = The<Resources>().Find<Template>("tutorial-keys");
    if (!labels || !row.area || The<Device>().model != "desktop") return;
    std::size_t lane = 0;
    for (Label* key : Instantiate(*labels->object, row.area.Get())->GetAllBelow<Label>()) {
        key->text = PrintedOn(keys.at(lane++));
        key->sortingOrder = orderOfKeys;
    }
}

void TutorialController::ShowMarker(const char* path, const BoxBase* note) {
    if (currentHint) currentHint->Destroy();
    const auto marker = The<Resources>().Find<Template>(path);
    if (!marker) return LogError("The lesson has no {}", path);
    currentHint = Instantiate(*marker->object, TheRun().object);
    markedNote = note;
    PlaceMarker();
    // The hand comes from the middle, where there is room.
    if (note && note->boxPosition.x > 0) currentHint->scale.x *= -1;
}

void TutorialController::PlaceMarker() {
    Vec3 place = markedNote ? markedNote->boxPosition : Vec3(); // in the middle of the receptors if there is no note
    if (!markedNote || !markedNote->isOpponent) { // at the receptors, where a thumb belongs, even if the line is higher
        const int row = markedNote ? TheRun().LineOf(*markedNote).receptorRows[0] : 0;
        place.y = TheRun().rows[row].area->WorldPosition().y;
    }
    currentHint->SetWorldPosition(place);
}

// ---- explanations

void TutorialController::Explain(const char* path, std::function<void()> after) {
    TheRun().PauseTutorial();
    Say(path, [this, after = std::move(after)] {
        GoOn();
        if (after) after();
    });
}

void TutorialController::Say(const char* path, std::function<void()> after) {
    if (talk) talk->End(); // the player continued without reading it
    const auto words = The<Resources>().Find<Template>(path);
    if (!words) return LogError("The lesson has no {}", path);
    talk = Instantiate(*words->object, TheRun().object)->Get<Dialog>();
    talk->onEnd = {this, std::move(after)};
    talk->Load("");
}

void TutorialController::OnMissOrWrongTap() {
    if (!TheRun().isPlaying() || !TheRun().canTouchedNote || std::exchange(wrongTapHintShown, true)) return;
    ShowMarker("tutorial-warning", nullptr);
    Explain("tutorial-wrong-tap");
}

// ---- continuing

// Any touch or lane key continues the text. Touches on the text box aren't handled here, because it is a button.
void TutorialController::ReadOn() {
    const bool isReading = TheRun().gameState == GameState::PAUSE_TUTORIAL && talk && talk->object->IsActive();
    if (!isReading || isNoteWaiting) return;
    const auto& touches = The<Input>().touches;
    const auto isNew = [](const Touch& touch) { return touch.phase == TouchPhase::Began && !touch.IsTaken(); };
    if (std::ranges::any_of(touches, isNew)) talk->OnSkip();
}

void TutorialController::OnTouchBox(const BoxBase& box) {
    if (box.isOpponent) return;
    GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL = 1;
    if (TheRun().gameState != GameState::PAUSE_TUTORIAL || !TheRun().canTouchedNote) return;
    GoOn();
}

void TutorialController::GoOn() {
    TheRun().ResumeTutorial();
    TheRun().canTouchedNote = true;
    isNoteWaiting = false;
    if (currentHint) currentHint->Destroy();
}

REGISTER(TutorialController)

}
