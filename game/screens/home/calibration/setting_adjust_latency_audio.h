#pragma once
#include "game/gameplay/talk/dialog.h"
#include "game/screens/home/calibration/delay_panel.h"

namespace turnsong {

// Calibrates the audio latency with a click. A note falls to a line again and again, and clicks when it gets there. Its
// position when the player taps shows how late they hear the click. A second line shows the latency that is set.
class SettingAdjustLatencyAudioController : public DelayPanel {
public:
    // ---- set in the template
    std::shared_ptr<Sound> clip; // the click
    Ref<SoundSource> audioSource;
    Ref<Object> lineTransform, lineTouchTransform;   // show the latency that is set, and the last tap
    Ref<Object> noteTransform, defaultNoteTransform; // the note, and where it starts to fall
    Ref<Label> offsetTimeTouchText, offsetTimeText;
    Ref<Object> startButton;
    Ref<TapPad> pad;

    void OnClickButtonStart();
    void OnClickButtonTouchNote(float height); // `height` of the note above the line, in units
    void InCreaseOffsetTime() { ChangeOffset(1); }
    void DecreaseOffsetTime() { ChangeOffset(-1); }
    void OnClickButtonResetOffsetTime(); // resets the latency to the default of the selected output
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
    float HeightAt(double seconds) const; // height of the note `seconds` after a cycle began

    float latencyOffset = 0; // milliseconds

    FIELDS(SettingAdjustLatencyAudioController, DelayPanel, clip, audioSource, lineTransform, lineTouchTransform,
           noteTransform, defaultNoteTransform, offsetTimeTouchText, offsetTimeText, startButton, pad)
    OPERATIONS(OnClickButtonStart, InCreaseOffsetTime, DecreaseOffsetTime, OnClickButtonResetOffsetTime,
               OnClickButtonDone)
};

// Shown after a song with wireless headphones. Offers to calibrate them with SettingAdjustLatencyAudioController.
class RecommendAdjustLatencyDialog : public Dialog {
public:
    Ref<Object> buttonYes, buttonNo, buttonContinue; // set in the template

    void OnClickYes();

protected:
    void Step() override;

private:
    Ref<Object> settings, panel; // null until they are opened

    FIELDS(RecommendAdjustLatencyDialog, Dialog, buttonYes, buttonNo, buttonContinue)
    OPERATIONS(OnClickYes)
};

}
