#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/catalogue/song.h"

namespace engine {
class Sound;
}

namespace turnsong {

class BannerAds;
class CoinRewardInfo;

// Tells how a song went: at once whether it was won and the score, then line by line what was hit. Its buttons work from
// the first moment on; where they lead is up to the scene.
class VeskGameResult : public Component {
public:
    // ---- set in the scene; those of the first two groups may be missing
    Ref<Label> txtScore, txtSongName;
    Ref<Object> groupWin, groupLose;     // decoration
    std::vector<Ref<Object>> ownSingers; // in it
    Ref<Object> portrait;                // instead of them, after the opponent's part
    Ref<Image> otherSinger;              // whom it shows
    Ref<CoinRewardInfo> coinRewardInfo;
    Ref<BannerAds> banner;
    Ref<Object> btnReplayPractice;
    Ref<Object> buttonLeaderboard, buttonLeaderboardPP; // where there are such boards

    Ref<Label> gameResultText, txtResult;
    Ref<Object> gNewHighScore;
    Ref<Object> gReading; // until the last line is told, so that nothing covers them; may be missing
    Ref<Object> btnHome, btnReplay, btnNext;
    Ref<Object> btnLeave;   // a small way home where there is no other
    Ref<Object> btnSingers; // the way home where that is a list of singers; may be missing
    Ref<Object> btnUnlockAndReplay, btnUnlockAndNext, btnUnlockByCoinAndNext; // where a song is locked
    Ref<Label> txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong;
    std::shared_ptr<Sound> bgmPerfect, bgmNormal, bgmShit;
    TemplateWith<"SongUI"> songTemplate, landscapeSongTemplate; // of a song that could be next
    Ref<Object> container;                                      // where they are put, switched off; may be missing

    void OnClickBtnHome();
    virtual void OnClickBtnNext();
    virtual void OnClickBtnReplay();
    void OnClickBtnReplayPractice();
    void OnClickBtnUnlockAndReplay();
    virtual void OnClickBtnUnlockAndNext();
    void OnClickButtonUnlockByCoinAndNext();
    void ShowSongLeaderboard();
    void ShowPPRanking();

protected:
    void Enable() override;
    void Start() override;

    virtual void SetupButtons();
    virtual Routine ShowResultRoutine();
    void ShowAtOnce(); // all but the lines

    bool isResultShown = false; // to the last line

private:
    std::vector<std::string> ResultLines() const;
    void SetupNextButtons();
    void ArrangeTiles();
    void ShowOther(std::shared_ptr<Picture> face);
    Routine LeaveRoomForCards();
    void FillRecommendedSongs();
    void SetupBanner();
    void SetupLeaderboards();
    void AskForReview() const;
    void LeaveFor(const SongPtr&, std::function<void()> leave);

    FIELDS(VeskGameResult, Component, txtScore, txtSongName, groupWin, groupLose, ownSingers, portrait, otherSinger,
           coinRewardInfo, banner, btnReplayPractice, btnLeave, btnSingers, buttonLeaderboard, buttonLeaderboardPP,
           gameResultText, txtResult, gNewHighScore, gReading, btnHome, btnReplay, btnNext, btnUnlockAndReplay,
           btnUnlockAndNext, btnUnlockByCoinAndNext, txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong,
           txtNumCoinNeedNextSong, bgmPerfect, bgmNormal, bgmShit, songTemplate, landscapeSongTemplate, container)
    OPERATIONS(OnClickBtnHome, OnClickBtnNext, OnClickBtnReplay, OnClickBtnReplayPractice, OnClickBtnUnlockAndReplay,
               OnClickBtnUnlockAndNext, OnClickButtonUnlockByCoinAndNext, ShowSongLeaderboard, ShowPPRanking)
};

}
