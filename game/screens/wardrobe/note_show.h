#pragma once
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/run/receptor_row.h"

namespace turnsong {

// A note skin at work: notes come down on all lanes and are hit or held, in the colours that the player gave them. It
// lies on the skin's object, which is named like the skin.
class NoteShow : public Component {
public:
    std::shared_ptr<Template> splash; // of each hit; may be missing

protected:
    void Start() override;
    void Step() override;

private:
    void GoOn(float seconds);
    void Send();
    void MoveOn(BoxBase&, float way);
    void Paint();

    ReceptorRow row;
    std::vector<Ref<BoxBase>> notes;
    float entry = 0;     // units above the receptors where notes appear, whole
    float untilNext = 0; // seconds
    int sent = 0;

    FIELDS(NoteShow, Component)
};

}
