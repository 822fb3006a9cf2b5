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

// Shows the result of a song: first the outcome and the score, then the details line by line. The buttons work from the
// start; the scene's controller decides where they lead.
class VeskGameResult : public Component {
public:
    // ---- set in the scene; those of the first group may be missing
    Ref<Label> txtScore, txtSongName;
    Ref<Object> groupWin, groupLose;     // decoration
    std::vector<Ref<Object>> ownSingers; // the singers in that decoration
    Ref<Object> portrait;                // replaces `ownSingers` if the player sang the opponent's part
    Ref<Image> otherSinger;              // the face in the portrait
    Ref<CoinRewardInfo> coinRewardInfo;
    Ref<BannerAds> banner;
    Ref<Object> btnReplayPractice;
    Ref<Object> buttonLeaderboard, buttonLeaderboardPP; // hidden if there is no such board

    Ref<Label> gameResultText, txtResult;
    Ref<Object> gNewHighScore;
    Ref<Object> gReading; // makes popups wait until the last result line has appeared (see Shade); may be missing
    Ref<Object> btnHome, btnReplay, btnNext;
    Ref<Object> btnLeave;   // a small Home button, for results that hide btnHome
    Ref<Object> btnSingers; // replaces btnHome if home is a list of singers; may be missing
    Ref<Object> btnUnlockAndReplay, btnUnlockAndNext, btnUnlockByCoinAndNext; // for locked songs
    Ref<Label> txtNumAdsRemainCurrentSong, txtNumAdsRemainNextSong, txtNumCoinNeedNextSong;
    std::shared_ptr<Sound> bgmPerfect, bgmNormal, bgmShit;
    TemplateWith<"SongUI"> songTemplate, landscapeSongTemplate; // for recommended songs
    Ref<Object> container; // parent of the recommended songs, inactive until there are some; may be missing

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
    void ShowAtOnce(); // shows everything but the result lines

    bool isResultShown = false; // the last line has appeared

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
