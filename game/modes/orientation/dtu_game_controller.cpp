#include "game/modes/orientation/dtu_game_controller.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"

namespace turnsong {

constexpr int receptorOrder = 106, lowerReceptorOrder = 105; // of the row below, over the notes that pass it
constexpr int pulses = 3;

// A song that explains the falling notes has other words for these.
void DTUGameController::OnMapLoaded() {
    const std::string own = show.script + "NoteUp";
    if (The<Resources>().Find<TextAsset>(own)) show.script = own;
}

void DTUGameController::ChangeTapArea(const Template& original) {
    GameController::ChangeTapArea(original);
    rows[0].MoveTo(receptorOrder, lowerReceptorOrder);
}

// The row below shows a newcomer where to touch.
void DTUGameController::ShowTapAreas() {
    const bool isNew = !rows[0].area->IsActive();
    GameController::ShowTapAreas();
    if (isNew) rows[0].Pulse(60.0f / float(musicController->bpm), pulses);
}

REGISTER(DTUGameController)

}
