#pragma once
#include "engine/ui/rect_area.h"
#include "game/screens/home/setting_screen.h"

namespace turnsong {

// The player drags the judgement line to where his thumbs are. However the panel is left, the height counts; one that
// wasn't dragged stays as it was.
class AdjustTapAreaPositionController : public Component {
public:
    Ref<SettingScreen> settingController; // set in the template
    Ref<RectArea> tapArea;                // the line, drawn with its receptors

    void Show();
    void OnClickApply();

protected:
    void Enable() override { Show(); }
    void Step() override;
    void Disable() override { Keep(); }

private:
    static float ToScreen(float height); // of the line as it is stored, and in pixels
    static float ToHeight(float screenY);
    void MoveTo(float screenY);
    void Keep();

    float screenY = 0;
    bool isDragged = false;

    FIELDS(AdjustTapAreaPositionController, Component, settingController, tapArea)
    OPERATIONS(OnClickApply)
};

}
