#pragma once
#include "engine/ui/rect_area.h"
#include "game/screens/home/setting_screen.h"

namespace turnsong {

// Lets the player drag the judgement line to where their thumbs are. The new height is saved however the panel is
// closed. If the line wasn't dragged, nothing changes.
class AdjustTapAreaPositionController : public Component {
public:
    Ref<SettingScreen> settingController; // set in the template
    Ref<RectArea> tapArea;                // the line with its receptors

    void Show();
    void OnClickApply();

protected:
    void Enable() override { Show(); }
    void Step() override;
    void Disable() override { Keep(); }

private:
    static float ToScreen(float height); // converts the stored height of the line to pixels
    static float ToHeight(float screenY);
    void MoveTo(float screenY);
    void Keep();

    float screenY = 0;
    bool isDragged = false;

    FIELDS(AdjustTapAreaPositionController, Component, settingController, tapArea)
    OPERATIONS(OnClickApply)
};

}
