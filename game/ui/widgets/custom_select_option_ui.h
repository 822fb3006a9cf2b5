#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows one of several objects, and has buttons for the next and the previous one.
class CustomSelectOptionUI : public Component {
public:
    // set in the scene
    std::vector<Ref<Object>> optionObjs;
    Ref<Button> btnNext, btnPrevious;
    Ref<Button> btnSelection; // optional; also selects the next one
    bool isCircleLoop = false;

    Callback<int> onNextAction, onPreviousAction; // called with the new index

    int GetCurrentSelection() const { return currentSelection; } // -1 before the first frame
    void SetCurrentSelection(int index);                         // doesn't call the callbacks
    void SelectNext() { Move(1, onNextAction); }
    void SelectPrevious() { Move(-1, onPreviousAction); }

protected:
    void Start() override;

private:
    void Move(int way, const Callback<int>& tell);
    void Show();

    int currentSelection = -1;

    FIELDS(CustomSelectOptionUI, Component, optionObjs, btnNext, btnPrevious, btnSelection, isCircleLoop)
    OPERATIONS(SetCurrentSelection, SelectNext, SelectPrevious)
};

}
