#include "game/ui/widgets/custom_select_option_ui.h"
#include "engine/base/register.h"

namespace turnsong {

void CustomSelectOptionUI::Start() {
    btnNext->onClick.Add(this, [this] { SelectNext(); });
    btnPrevious->onClick.Add(this, [this] { SelectPrevious(); });
    if (btnSelection) btnSelection->onClick.Add(this, [this] { SelectNext(); });
    SetCurrentSelection(0);
}

void CustomSelectOptionUI::SetCurrentSelection(int index) {
    if (index < 0 || index >= int(optionObjs.size()) || index == currentSelection) return;
    currentSelection = index;
    Show();
}

void CustomSelectOptionUI::Move(int way, const Callback<int>& tell) {
    const int count = int(optionObjs.size()), next = currentSelection + way;
    if (count == 0 || (!isCircleLoop && (next < 0 || next >= count))) return;
    currentSelection = (next + count) % count;
    Show();
    tell(currentSelection);
}

void CustomSelectOptionUI::Show() {
    const int count = int(optionObjs.size());
    for (int i = 0; i < count; ++i) optionObjs[std::size_t(i)]->SetActive(i == currentSelection);
    if (isCircleLoop) return;
    btnNext->object->SetActive(currentSelection < count - 1);
    btnPrevious->object->SetActive(currentSelection > 0);
}

REGISTER(CustomSelectOptionUI)

}
