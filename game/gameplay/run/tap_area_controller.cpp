#include "game/gameplay/run/tap_area_controller.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"

namespace turnsong {

using Layer = std::vector<Ref<Sprite>>;

void TapAreaController::Wake() {
    if (!animator) animator = object->Get<Animator>();
}

void TapAreaController::PlayTouchAnim(int lane, bool isNoteUp) { Set("Touch", lane, isNoteUp); }

void TapAreaController::PlayMissAnim(int lane, bool isNoteUp) { Set("Miss", lane, isNoteUp); }

void TapAreaController::StartLongTouchAnim(int lane, bool isNoteUp) {
    ResetLongTouchTriggers(lane);
    Set("LongTouch", lane, isNoteUp);
}

void TapAreaController::EndLongTouchAnim(int lane, bool isNoteUp) {
    ResetLongTouchTriggers(lane);
    Set("EndLongTouch", lane, isNoteUp);
}

void TapAreaController::Set(const char* action, int lane, bool isNoteUp) {
    if (animator) animator->SetTrigger((isNoteUp ? "NoteUp" : "") + std::string(action) + std::to_string(lane % 4));
}

void TapAreaController::ResetLongTouchTriggers(int lane) {
    if (!animator) return;
    for (const char* action : {"LongTouch", "EndLongTouch", "NoteUpLongTouch", "NoteUpEndLongTouch"}) {
        animator->ResetTrigger(action + std::to_string(lane % 4));
    }
}

void TapAreaController::UpdateTransparent(float alpha) {
    for (const Layer* layer : {&sNotesLayer1, &sNotesLayer2}) {
        for (const auto& sprite : *layer) sprite->color.a = alpha;
    }
}

static void MoveTo(const Layer& layer, int order) {
    if (layer.empty()) return;
    const auto orderOf = [](const Ref<Sprite>& sprite) { return sprite->sortingOrder; };
    const int offset = order - orderOf(*std::ranges::min_element(layer, {}, orderOf));
    for (const auto& sprite : layer) sprite->sortingOrder += offset;
}

void TapAreaController::MoveLayersTo(int order1, int order2) {
    MoveTo(sNotesLayer1, order1);
    MoveTo(sNotesLayer2, order2);
}

REGISTER(TapAreaController)

}
