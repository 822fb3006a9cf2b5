#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Three sliders for the colour of each lane in a note skin. Changes take effect immediately.
class ColorPicker : public Component {
public:
    // ---- set in the scene
    Ref<Slider> rSlider, gSlider, bSlider;
    std::vector<Ref<Object>> listNotesSelected; // mark the selected lane

    void OpenCustomNoteColorDetail(std::string noteId);
    void OnSelectNote(int lane);
    void OnColorChangedSlider();
    void Reset(); // restores the lane's original colour

private:
    std::string NoteKey() const;

    std::string noteId;
    int selectedNoteIndex = 0; // the lane that was selected last, in any skin

    FIELDS(ColorPicker, Component, rSlider, gSlider, bSlider, listNotesSelected)
    OPERATIONS(OnSelectNote, OnColorChangedSlider, Reset)
};

}
