#pragma once
#include "game/gameplay/talk/dialog.h"
#include "game/screens/home/calibration/delay_panel.h"

namespace turnsong {

// Sets late sound by a click. A note falls to a line again and again, and clicks there; where it was at a tap is how
// late the player hears. A second line shows what he has set.
class SettingAdjustLatencyAudioController : public DelayPanel {
public:
    // ---- set in the template
    std::shared_ptr<Sound> clip; // the click
    Ref<SoundSource> audioSource;
    Ref<Object> lineTransform, lineTouchTransform;   // what is set, and the last tap
    Ref<Object> noteTransform, defaultNoteTransform; // the second is where it begins to fall
    Ref<Label> offsetTimeTouchText, offsetTimeText;
    Ref<Object> startButton;
    Ref<TapPad> pad;

    void OnClickButtonStart();
    void OnClickButtonTouchNote(float height); // of the note over its line
    void InCreaseOffsetTime() { ChangeOffset(1); }
    void DecreaseOffsetTime() { ChangeOffset(-1); }
    void OnClickButtonResetOffsetTime(); // to what is usual for this output
    void OnClickButtonDone();

protected:
    void Wake() override;
    void Enable() override;
    void Step() override;
    void Disable() override;

private:
    void ResetMeasurement();
    void ChangeOffset(int steps);
    void ShowOffset();
    std::shared_ptr<Sound> MakeCycle() const;
    float HeightAt(double seconds) const; // of the note, so long after a cycle began

    float latencyOffset = 0; // milliseconds

    FIELDS(SettingAdjustLatencyAudioController, DelayPanel, clip, audioSource, lineTransform, lineTouchTransform,
           noteTransform, defaultNoteTransform, offsetTimeTouchText, offsetTimeText, startButton, pad)
    OPERATIONS(OnClickButtonStart, InCreaseOffsetTime, DecreaseOffsetTime, OnClickButtonResetOffsetTime,
               OnClickButtonDone)
};

// After a song with wireless headphones: offers to set them, with the panel above.
class RecommendAdjustLatencyDialog : public Dialog {
public:
    Ref<Object> buttonYes, buttonNo, buttonContinue; // set in the template

    void OnClickYes();

protected:
    void Step() override;

private:
    Ref<Object> settings, panel; // once they are open

    FIELDS(RecommendAdjustLatencyDialog, Dialog, buttonYes, buttonNo, buttonContinue)
    OPERATIONS(OnClickYes)
};

}
