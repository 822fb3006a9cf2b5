#include "game/gameplay/run/tutorial_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

constexpr int raisedOrder = 200; // of the note that is spoken of

bool TutorialController::IsGiven() {
    return TheLevel().IsLesson() && (TheLevel().IsStoryMode() || PlayerDataStore::IsFirstTutorialPlay);
}

// The first lesson of all is no part of the story, but counts for it.
void TutorialController::Finish() {
    LevelController& level = TheLevel();
    const SongPtr song = level.GetCurrentSong();
    if (!song || level.GetWeekSong(song->week).size() > 1) return; // others of its week are still to be sung
    const GameMode story = level.IsStoryMode() ? level.gameMode : GameMode::StoryMode;
    level.SetWeekCompleteStatus(story, song->week, true);
    for (int next : LevelController::GetNextWeeksCanUnlock(song->week)) level.SetWeekUnlockStatus(story, next, true);
}

void TutorialController::Start() {
    TheRun().onTouchBox.Add(this, [this](BoxBase& box) { OnTouchBox(box); });
    TheRun().onMissOrWrongTapBox.Add(this, [this] { OnMissOrWrongTap(); });
    GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL = 0; // until the player knows his own
}

void TutorialController::Gone() { GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL = 1; } // for who sings the song freely

// ---- what he should see

void TutorialController::Step() {
    const GameController& run = TheRun();
    if (run.isPlaying() && !std::exchange(areKeysShown, true)) ShowKeys(run.rows[0], "DFJK");
    for (std::size_t i = 0; run.isPlaying() && i < run.boxes.size(); ++i)
        if (run.boxes[i]) LookAt(*run.boxes[i]);
}

void TutorialController::LookAt(BoxBase& box) {
    const TouchReach reach = TheRun().GetTouchReach();
    const NotePlace place = box.Place();
    const int touched = TheRun().LineOf(box).receptorRows[0]; // where a thumb belongs, though the line may lie above
    const Vec3 target{box.boxPosition.x, TheRun().rows[touched].area->WorldPosition().y, 0};
    if (box.isOpponent) {
        if (opponentHintShown || !box.isShowNote || !box.icon || !place.IsOnLine(reach)) return;
        opponentHintShown = true;
        const int order = std::exchange(box.icon->sortingOrder, raisedOrder);
        const auto lower = [note = Ref(&box), id = box.boxID, order] {
            if (note && note->boxID == id) note->icon->sortingOrder = order; // else it is another one by now
        };
        return Explain("tutorial-opponent-note", "tutorial-warning", box.boxPosition, lower);
    }
    if (box.isTouched || !box.isMustTouch || place.HasPassed(reach)) return;
    if (box.IsLongNote() && place.HasReachedLine() && !std::exchange(longNoteHintShown, true))
        return Explain("tutorial-long-note", "tutorial-hand", target);
    if (-place.ahead < reach.margin / 2) return;
    TheRun().WaitFor(box);
    ShowMarker("tutorial-hand", target);
}

void TutorialController::ShowKeys(const ReceptorRow& row, std::string_view keys) {
    const auto labels = The<Resources>().Find<Template>("tutorial-keys");
    if (!labels || !row.area || The<Device>().model != "desktop") return;
    std::size_t lane = 0;
    for (Label* key : Instantiate(*labels->object, row.area.Get())->GetAllBelow<Label>()) {
        key->text = keys.at(lane++);
        key->sortingOrder = row.OrderAbove();
    }
}

void TutorialController::ShowMarker(const char* path, Vec3 place) {
    if (currentHint) currentHint->Destroy();
    const auto marker = The<Resources>().Find<Template>(path);
    if (!marker) return LogError("The lesson has no {}", path);
    currentHint = Instantiate(*marker->object, TheRun().object);
    currentHint->SetWorldPosition(place);
    if (place.x > 0) currentHint->scale.x *= -1; // the hand reaches out from the middle, where there is room for it
}

// ---- what he is told

void TutorialController::Explain(const char* path, const char* marker, Vec3 place, std::function<void()> after) {
    if (talk) talk->End(); // he went on without reading it
    const auto words = The<Resources>().Find<Template>(path);
    if (!words) return LogError("The lesson has no {}", path);
    TheRun().PauseTutorial();
    if (marker) ShowMarker(marker, place);
    talk = Instantiate(*words->object, TheRun().object)->Get<Dialog>();
    talk->Load("", {this, [this, after = std::move(after)] {
                        GoOn();
                        if (after) after();
                    }});
}

void TutorialController::OnMissOrWrongTap() {
    if (!TheRun().isPlaying() || !TheRun().canTouchedNote || std::exchange(wrongTapHintShown, true)) return;
    Explain("tutorial-wrong-tap", nullptr, {}); // there is no place to look at
}

// ---- and on

void TutorialController::OnTouchBox(const BoxBase& box) {
    if (box.isOpponent) return;
    GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL = 1;
    if (TheRun().gameState != GameState::PAUSE_TUTORIAL || !TheRun().canTouchedNote) return;
    GoOn();
    if (!talk || !talk->object->IsActive()) return;
    talk->autoRun = true; // he has his hands full now
    talk->Advance();
}

void TutorialController::GoOn() {
    TheRun().ResumeTutorial();
    if (currentHint) currentHint->Destroy();
}

REGISTER(TutorialController)

}
