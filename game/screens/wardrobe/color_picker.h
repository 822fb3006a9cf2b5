#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Three sliders for the colour of a note skin, lane by lane. What they say holds at once.
class ColorPicker : public Component {
public:
    // ---- set in the scene
    Ref<Slider> rSlider, gSlider, bSlider;
    std::vector<Ref<Object>> listNotesSelected; // marks of the lanes

    void OpenCustomNoteColorDetail(std::string noteId);
    void OnSelectNote(int lane);
    void OnColorChangedSlider();
    void Reset(); // the lane is as it was drawn

private:
    std::string NoteKey() const;

    std::string noteId;
    int selectedNoteIndex = 0; // the lane that was changed last, of whichever skin

    FIELDS(ColorPicker, Component, rSlider, gSlider, bSlider, listNotesSelected)
    OPERATIONS(OnSelectNote, OnColorChangedSlider, Reset)
};

}
