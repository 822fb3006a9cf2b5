#pragma once
#include "engine/ui/controls.h"
#include "game/core/singleton.h"
#include "game/flow/select_mode.h"
#include "game/flow/songs/select_game_note_direction.h"
#include "game/flow/songs/song_download_button.h"

namespace turnsong {

// Options for playing a song: as the opponent, with rising notes, only a part of it, or played by the game itself. One
// advert unlocks them for a song, except rising notes, which are unlocked separately. The difficulty is free, and
// applies to all songs.
class SongOptionPopup : public TheOne<SongOptionPopup> {
public:
    // ---- set in the template
    Ref<Object> container;
    Ref<Label> songNameTxt;
    // Faces of the singers on both sides. The `Enable` ones are only visible while their side is selected.
    Ref<Image> character1Enable, character1Disable, character2Enable, character2Disable;
    Ref<Object> botPlayEnable;
    Ref<SelectMode> selectMode;
    Ref<SelectGameNoteDirection> selectGameNoteDirection;
    Ref<TextField> startTime, endTime; // in seconds; if empty, plays from the beginning, or to the end
    Ref<Object> buttonPlay, buttonPlayByAds;
    Ref<Object> guideText;   // explains what the advert is for
    Ref<Object> storyButton; // shown for songs that are in the story, too
    // These may be missing.
    Ref<SongDownloadButton> downloadButton;
    Ref<Image> disc;

    void Show(SongPtr, GameMode);
    void Hide() { container->SetActive(false); }

    void OnSelectCharacter1() { SelectSide(false); }
    void OnSelectCharacter2() { SelectSide(true); }
    void OnSelectBotPlay() { SetBotPlay(!isBotPlay); }
    void OnStartEndTimeValueChanged();
    void OnResetAll();

    void Play();
    void PlayWithAds();
    void OpenStoryMode(); // shows the song's week

protected:
    void Enable() override { ins = this; } // each page with songs has its own popup; `ins` is that of the open page
    void Start() override;

private:
    void ShowFaces();
    void ResetOwn();
    void SelectSide(bool isSwapped);
    void SetBotPlay(bool isOn);
    bool HasCustomOptions() const;
    void RefreshPlayButtons();
    void StartSong();

    SongPtr song;
    GameMode gameMode = GameMode::FreePlay;
    bool isSwapCharacter = false, isBotPlay = false;

    FIELDS(SongOptionPopup, Component, container, songNameTxt, character1Enable, character1Disable, character2Enable,
           character2Disable, botPlayEnable, selectMode, selectGameNoteDirection, startTime, endTime, buttonPlay,
           buttonPlayByAds, guideText, storyButton, downloadButton, disc)
    OPERATIONS(Hide, OnSelectCharacter1, OnSelectCharacter2, OnSelectBotPlay, OnStartEndTimeValueChanged, OnResetAll,
               Play, PlayWithAds, OpenStoryMode)
};

}
