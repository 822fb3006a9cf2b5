#pragma once
#include "engine/ui/controls.h"
#include "game/flow/scene_controller.h"
#include "game/flow/select_mode.h"
#include "game/flow/songs/select_game_note_direction.h"
#include "game/flow/songs/song_download_button.h"
#include "game/flow/songs/song_lock.h"
#include "game/flow/songs/swap_character_select.h"
#include "game/ui/localisation/high_score.h"
#include "game/ui/widgets/tab_controller.h"

namespace turnsong {

// A song's row in a list: the singer, the best score, and buttons to play or unlock the song. Lists of other modes
// derive their rows from this class. Small rows, which only name the song, lack some parts.
class SongUI : public Component {
public:
    // ---- set in the template
    GameMode gameMode = GameMode::FreePlay; // the mode to play and unlock the song in; a list overwrites it
    Ref<Label> songNameTxt, singerTxt;
    Ref<Image> mainBackground;
    std::vector<Color> backgroundColor; // for locked songs, and for unlocked ones
    Ref<Object> unlockGroup;            // shown for unlocked songs
    Ref<Object> lockGroup;              // shown for locked songs; the next four fields show their price
    Ref<Object> unlockButton, unlockByCoinObject;
    Ref<Label> numAdsRemainText, numCoinNeedText;
    // These may be missing.
    Ref<SwapCharacterSelect> swapCharacterSelect;
    Ref<Label> indexTxt;
    Ref<SelectMode> selectMode;
    Ref<HighScore> highScore;
    Ref<TabHeader> favoriteStar;
    Ref<SongDownloadButton> downloadButton;
    Ref<SelectGameNoteDirection> selectGameNoteDirection;
    // If the player has a score on the song's leaderboard, `leaderboardButton` replaces `plainScore`. It shows the best
    // score, and opens the leaderboard.
    Ref<Object> leaderboardButton, plainScore;
    Ref<HighScore> leaderboardScore;

    SongPtr song;

    virtual void SetInfo(const std::string& number, const SongPtr&);

    void Play();
    void OnClickUnlockByCoin();
    void viewAdsToUnlock(); // also plays the song once, even if more adverts are needed to unlock it
    void toggleLikeSong();
    void OnClickCustomSongOptionPopup();
    void OnClickLeaderboard();

protected:
    SongPlay play; // the options that were selected when the button was pressed

    bool HasRisingNotes() const {
        return selectGameNoteDirection && selectGameNoteDirection->noteDirection == NoteDirection::DOWN_TO_UP;
    }
    // Called when the song's stage is available. By then, the row may show another song.
    virtual void StartSong(const SongPtr&);
    void WatchAdToUnlock(const SongPtr&);
    virtual SongLock LockOf(const SongPtr& one) const { return {gameMode, one}; }

private:
    void Prepare(void (SongUI::*then)(const SongPtr&));
    void Buy(const SongPtr&);
    void ShowLock();
    void ShowBoard();
    bool AllowSongLeaderboard() const;

    FIELDS(SongUI, Component, gameMode, indexTxt, songNameTxt, singerTxt, mainBackground, backgroundColor, selectMode,
           swapCharacterSelect, highScore, favoriteStar, downloadButton, selectGameNoteDirection, leaderboardButton,
           plainScore, leaderboardScore, unlockGroup, lockGroup, unlockButton, unlockByCoinObject, numAdsRemainText,
           numCoinNeedText)
    OPERATIONS(Play, OnClickUnlockByCoin, viewAdsToUnlock, toggleLikeSong, OnClickCustomSongOptionPopup,
               OnClickLeaderboard)
};

// The row of an advertised song, which opens a web page.
class AdSongUI : public Component {
public:
    // set in the template
    Ref<Label> songNameTxt, singerTxt;

    void SetInfo(const std::string& number, const SongPtr&);
    void Play();

private:
    std::string FindLink() const;

    SongPtr song;

    FIELDS(AdSongUI, Component, songNameTxt, singerTxt)
    OPERATIONS(Play)
};

}
