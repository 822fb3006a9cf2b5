#include "game/screens/wardrobe/color_picker.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/box_base.h"

namespace turnsong {

REGISTER(ColorPicker)

void ColorPicker::OpenCustomNoteColorDetail(const NoteThemeData& skin, std::string id) {
    noteId = std::move(id);
    object->SetActive(true);
    for (std::size_t lane = 0; lane < listNotesIcon.size(); ++lane)
        listNotesIcon[lane]->picture = skin.shortNote->object->Need<BoxBase>().iconSpriteList.at(lane);
    PaintIcons();
    OnSelectNote(selectedNoteIndex);
}

void ColorPicker::PaintIcons() {
    const std::vector<Color> colors = LaneColors(noteId);
    for (std::size_t lane = 0; lane < listNotesIcon.size(); ++lane) listNotesIcon[lane]->color = colors.at(lane);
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
    PaintIcons();
}

void ColorPicker::Reset() {
    PlayerDataStore::SetNoteColor(NoteKey(), {});
    PaintIcons();
    OnSelectNote(selectedNoteIndex);
}

}
