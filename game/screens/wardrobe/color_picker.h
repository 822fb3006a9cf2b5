#pragma once
#include "engine/ui/controls.h"
#include "game/gameplay/run/note_theme_data.h"

namespace turnsong {

// Three sliders for the colour of each lane in a note skin. Changes take effect immediately.
class ColorPicker : public Component {
public:
    // ---- set in the template
    Ref<Slider> rSlider, gSlider, bSlider;
    std::vector<Ref<Object>> listNotesSelected; // mark the selected lane
    std::vector<Ref<Image>> listNotesIcon;      // show the lanes' notes in their colours; may be empty

    void OpenCustomNoteColorDetail(const NoteThemeData&, std::string noteId);
    void CloseCustomNoteColorDetail() { object->SetActive(false); }
    void OnSelectNote(int lane);
    void OnColorChangedSlider();
    void Reset(); // restores the lane's original colour

private:
    std::string NoteKey() const;
    void PaintIcons();

    std::string noteId;
    int selectedNoteIndex = 0; // the lane that was selected last, in any skin

    FIELDS(ColorPicker, Component, rSlider, gSlider, bSlider, listNotesSelected, listNotesIcon)
    OPERATIONS(OnSelectNote, OnColorChangedSlider, Reset, CloseCustomNoteColorDetail)
};

}
