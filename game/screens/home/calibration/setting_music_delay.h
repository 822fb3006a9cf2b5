#pragma once
#include "engine/ui/scroll.h"
#include "game/catalogue/level_data.h"
#include "game/gameplay/music/music_player.h"
#include "game/screens/home/calibration/delay_panel.h"

namespace turnsong {

// A note of the song in SettingMusicDelayController.
class MusicNoteUI : public Component {
public:
    Ref<Label> offsetTimeText; // set in the template

    int id = 0;          // index in the chart
    float startTime = 0; // seconds
    bool isTouched = false;

    void Begin(int id, float startTime);
    void OnTouchedNote(double late); // seconds

private:
    FIELDS(MusicNoteUI, Component, offsetTimeText)
};

// Calibrates the audio latency with the tutorial song. Its notes fall to a line in time with the music. Each tap shows
// how late it was for the nearest note, and the player can set the latency to the average of all taps.
class SettingMusicDelayController : public DelayPanel {
public:
    enum DelayCheckState { PREPARING, PLAYING, PAUSE };

    // ---- set in the template
    Ref<LevelData> levelData;
    Ref<MusicPlayer> musicPlayer;
    Ref<Object> musicNoteUITemplate; // inactive; copied for each note
    Ref<Object> dotObjectTemplate;   // inactive; a copy marks where the song begins
    Ref<RectArea> listNoteContainer; // moves to the left while the song plays
    Ref<ScrollView> listNoteScrollRect;
    Ref<Label> offsetText, currentOffsetTimeSliderText;
    Ref<Label> minOffsetTimeSliderText, maxOffsetTimeSliderText; // at the slider's ends
    Ref<Object> btnStart, btnReplay, btnSave, btnTouch;
    Ref<Slider> offsetTimeSlider;
    Ref<TapPad> pad;

    void StartChecking();
    void OnReplay();
    void HandleTouchInput(double time); // seconds in the song
    void SaveOffsetTime();
    void SaveTapsOrSlider();
    void OnClose() { object->SetActive(false); }
    void ApplyOffsetTimeToSlider(); // sets the slider to the average of all taps
    void OnOffsetTimeSliderChanged();
    float GetAverageOffset() const; // milliseconds

protected:
    void Enable() override;
    void Start() override;
    void Step() override;
    void Disable() override;

private:
    void LoadSong();
    void BuildTimeline();
    void PlaceNotes();
    void FinishChecking();

    DelayCheckState state = PREPARING;
    bool isMusicLoaded = false;
    bool isDelayChosen = false; // the player moved the slider or applied the average
    std::vector<Ref<MusicNoteUI>> noteMarkers;
    std::vector<float> measuredOffsets; // milliseconds

    FIELDS(SettingMusicDelayController, DelayPanel, levelData, musicPlayer, musicNoteUITemplate, dotObjectTemplate,
           listNoteContainer, listNoteScrollRect, offsetText, currentOffsetTimeSliderText, minOffsetTimeSliderText,
           maxOffsetTimeSliderText, btnStart, btnReplay, btnSave, btnTouch, offsetTimeSlider, pad)
    OPERATIONS(StartChecking, OnReplay, SaveOffsetTime, SaveTapsOrSlider, OnClose, ApplyOffsetTimeToSlider,
               OnOffsetTimeSliderChanged)
};

}
