#pragma once
#include "engine/ui/scroll.h"
#include "game/ui/widgets/check_box_animation.h"

namespace turnsong {

// The settings, in the hub and over a paused song. Changes are saved immediately, and most take effect at once, even in
// that song. Only the delay of notes and the language of other screens change when the settings are closed.
//
// Rows with an on/off switch are SettingSwitches. The others call the operations of this class.
class SettingScreen : public Component {
public:
    // ---- set in the template
    Ref<Image> buttonInternalSpeaker, buttonHeadphones; // mark the output whose delay is shown
    Ref<Label> txtDelayTime, txtQualitySetting, txtFPSSetting, txtTapAreaPositionSetting, txtLanguageSetting,
        txtPlinkaroPlayerSensitivity, txtVersion;
    Ref<Object> debugPanel;
    Ref<TextField> debugSongDataUrl;        // in the debug panel
    std::vector<Ref<Object>> listNotInSong; // rows that are hidden over a paused song
    Ref<ScrollView> scrollRect;

    void ApplySwitches(); // call this after a SettingSwitch has changed its value

    // ---- what the rows do
    void OnSelectInternalDeviceSpeakerSetting() { SelectOutput(""); }
    void OnSelectBluetoothDeviceSpeakerSetting() { SelectOutput("bluetooth"); }
    void OnAddDelayTime() { ChangeDelay(1); }
    void OnMinusDelayTime() { ChangeDelay(-1); }
    void OnIncreaseFPS() { ChangeFPS(1); }
    void OnDecreaseFPS() { ChangeFPS(-1); }
    void OnAddQuality() { ChangeQuality(1); }
    void OnMinusQuality() { ChangeQuality(-1); }
    void OnAddTapAreaPosition() { ChangeTapAreaPosition(1); }
    void OnMinusTapAreaPosition() { ChangeTapAreaPosition(-1); }
    void OnNextLanguageIndex() { ChangeLanguage(1); }
    void OnPreviousLanguageIndex() { ChangeLanguage(-1); }
    void OnAddPlinkaroePlayerSensitivity() { ChangeSensitivity(0.1f); }
    void OnMinusPlinkaroPlayerSensitivity() { ChangeSensitivity(-0.1f); }
    void OnNoteDirectionClick();
    void OClearCachedDataButtonClicked(); // deletes all downloads; what is needed is downloaded again

    // ---- for testers
    void OnClickEnableDebugMode(); // turns debug mode on at the fifth click
    void OnClearData();            // deletes all progress and settings, after asking
    void OnRestartApp();
    void OnSongDataUrlChanged();

    // ---- for the panels that open from here
    void UpdateDelayTimeText();
    void OnUpdateLanguageText();
    void OnUpdateCustomTapAreaPosition(float height);

protected:
    void Enable() override;
    void Start() override;
    void Disable() override;

private:
    void SelectOutput(const std::string& output);
    void ChangeDelay(int steps);
    void ChangeFPS(int way);
    void ChangeQuality(int way);
    void ChangeTapAreaPosition(int way);
    void ChangeLanguage(int way);
    void ChangeSensitivity(float amount);
    void ShowValues();
    void ReportDelays() const;

    int languageWhenShown = 0;
    float deviceDelayWhenShown = 0, bluetoothDelayWhenShown = 0;
    int debugTapCount = 0;

    FIELDS(SettingScreen, Component, buttonInternalSpeaker, buttonHeadphones, txtDelayTime, txtQualitySetting,
           txtFPSSetting, txtTapAreaPositionSetting, txtLanguageSetting, txtPlinkaroPlayerSensitivity, txtVersion,
           debugPanel, debugSongDataUrl, listNotInSong, scrollRect)
    OPERATIONS(OnSelectInternalDeviceSpeakerSetting, OnSelectBluetoothDeviceSpeakerSetting, OnAddDelayTime,
               OnMinusDelayTime, OnIncreaseFPS, OnDecreaseFPS, OnAddQuality, OnMinusQuality, OnAddTapAreaPosition,
               OnMinusTapAreaPosition, OnNextLanguageIndex, OnPreviousLanguageIndex, OnAddPlinkaroePlayerSensitivity,
               OnMinusPlinkaroPlayerSensitivity, OnNoteDirectionClick, OClearCachedDataButtonClicked,
               OnClickEnableDebugMode, OnClearData, OnRestartApp, OnSongDataUrlChanged, UpdateDelayTimeText,
               OnUpdateLanguageText, OnUpdateCustomTapAreaPosition)
};

// A row of the settings with an on/off switch.
class SettingSwitch : public Component {
public:
    std::string setting; // the key of one of `allSwitches` in setting_screen.cpp
    std::string within;  // the key of another switch; while that is off, this one is dimmed, as it has no effect
    Ref<CheckBoxAnimation> box;

    void Change();
    void UpdateDimming();

protected:
    void Start() override;

    FIELDS(SettingSwitch, Component, setting, within, box)
    OPERATIONS(Change)
};

}
