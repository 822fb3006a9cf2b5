#pragma once
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/run/receptor_row.h"

namespace turnsong {

// Demonstrates a note skin: notes fall on all lanes and are hit or held, in the colours that the player has chosen.
// Added to the skin's object, whose name must be the id of the skin.
class NoteSkinDemo : public Component {
public:
    std::shared_ptr<Template> splash; // the touch effect of each hit; may be missing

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
    float entry = 0;     // units above the receptors at which notes appear, just inside the view
    float untilNext = 0; // seconds until the next note
    int sent = 0;

    FIELDS(NoteSkinDemo, Component)
};

}
