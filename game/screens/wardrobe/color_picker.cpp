#include "game/screens/wardrobe/color_picker.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/player_data_store.h"

namespace turnsong {

REGISTER(ColorPicker)

void ColorPicker::OpenCustomNoteColorDetail(std::string id) {
    noteId = std::move(id);
    OnSelectNote(selectedNoteIndex);
}

std::string ColorPicker::NoteKey() const { return Format("{}_{}", noteId, selectedNoteIndex); }

void ColorPicker::OnSelectNote(int lane) {
    selectedNoteIndex = lane;
    for (int i = 0; i < int(listNotesSelected.size()); ++i) listNotesSelected[std::size_t(i)]->SetActive(i == lane);
    const Color color = PlayerDataStore::GetNoteColor(NoteKey());
    rSlider->value = color.r; // assigned directly, because Set() would report a change
    gSlider->value = color.g;
    bSlider->value = color.b;
    for (const auto& slider : {rSlider, gSlider, bSlider}) slider->Show();
}

void ColorPicker::OnColorChangedSlider() {
    PlayerDataStore::SetNoteColor(NoteKey(), {rSlider->value, gSlider->value, bSlider->value});
}

void ColorPicker::Reset() {
    PlayerDataStore::SetNoteColor(NoteKey(), {});
    OnSelectNote(selectedNoteIndex);
}

}
