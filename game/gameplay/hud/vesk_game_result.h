#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/song.h"

namespace engine {
class Sound;
}

namespace turnsong {

class CoinRewardInfo;

// Tells how a song went: at once whether it was won and the score, then line by line what was hit. Its buttons work from
// the first moment on; where they lead is up to the scene.
class VeskGameResult : public Component {
public:
    // ---- set in the scene; those of the first two groups may be missing
    Ref<Label> txtScore, txtSongName;
    Ref<Object> groupWin, groupLose; // decoration
    Ref<CoinRewardInfo> coinRewardInfo;
    Ref<Object> btnReplayPractice;

    Ref<Label> gameResultText, txtResult;
    Ref<Object> gNewHighScore;
    Ref<Object> btnHome, btnReplay, btnNext;
    Ref<Object> btnUnlockAndReplay, btnUnlockAndNext,
        btnUnlockByCoinAndNext; // instead, where a song is locked
    Ref<Label> txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong;
    std::shared_ptr<Sound> bgmPerfect, bgmNormal, bgmShit;

    void OnClickBtnHome();
    virtual void OnClickBtnNext();
    virtual void OnClickBtnReplay();
    virtual void OnClickBtnReplayPractice();
    void OnClickBtnUnlockAndReplay();
    virtual void OnClickBtnUnlockAndNext();
    virtual void OnClickButtonUnlockByCoinAndNext();

protected:
    void Enable() override;
    void Start() override;

    virtual void SetupButtons();
    virtual Routine ShowResultRoutine();

private:
    void ShowAtOnce();
    std::vector<std::string> ResultLines() const;
    void SetupNextButtons();
    void AskForReview() const;
    void WatchAdFor(SongPtr, std::function<void()> then);

    bool isResultShown = false; // to the last line

    FIELDS(VeskGameResult, Component, txtScore, txtSongName, groupWin, groupLose, coinRewardInfo,
           btnReplayPractice, gameResultText, txtResult, gNewHighScore, btnHome, btnReplay, btnNext,
           btnUnlockAndReplay, btnUnlockAndNext, btnUnlockByCoinAndNext, txtNumAdsRemainCurrentSong,
           txtNumAdsRemainNextSong, txtNumCoinNeedNextSong, bgmPerfect, bgmNormal, bgmShit)
    OPERATIONS(OnClickBtnHome, OnClickBtnNext, OnClickBtnReplay, OnClickBtnReplayPractice,
               OnClickBtnUnlockAndReplay, OnClickBtnUnlockAndNext, OnClickButtonUnlockByCoinAndNext)
};

}
