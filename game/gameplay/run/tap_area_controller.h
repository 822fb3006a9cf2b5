#pragma once
#include "engine/draw/drawable.h"

namespace engine {
class Animator;
}

namespace turnsong {
using namespace engine;

// A row of receptors, one for each lane, in up to two layers of sprites. Touches set triggers of its animator, such as
// "Touch2" or "Miss0". For the second row of a screen these names begin with "NoteUp".
class TapAreaController : public Component {
public:
    // set in the template
    Ref<Animator> animator; // if null, the one on the same object
    std::vector<Ref<Sprite>> sNotesLayer1, sNotesLayer2;

    void PlayTouchAnim(int lane, bool isNoteUp);
    void PlayMissAnim(int lane, bool isNoteUp);
    void StartLongTouchAnim(int lane, bool isNoteUp);
    void EndLongTouchAnim(int lane, bool isNoteUp);

    void UpdateTransparent(float alpha);
    // Sets the lowest sorting order of each layer. The order within a layer stays the same.
    void MoveLayersTo(int order1, int order2);

protected:
    void Wake() override;

private:
    void Set(const char* action, int lane, bool isNoteUp);
    void ResetLongTouchTriggers(int lane);

    FIELDS(TapAreaController, Component, animator, sNotesLayer1, sNotesLayer2)
};

}
