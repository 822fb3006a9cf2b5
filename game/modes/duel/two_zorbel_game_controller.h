#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/duel/duel_score_board.h"

namespace turnsong {

// Two players sing one song on one screen. Notes fall to the lower one and rise to the upper one, each in his own half.
// Nobody fails; who has more points in the end has won.
class TwoZorbelGameController : public GameController {
public:
    // ---- set in the scene: what the upper player has
    std::vector<Ref<Object>> defaulBoxPos2; // where his notes appear, one for each lane
    Ref<Object> boxsContainer2, bottom2Transform;
    Ref<SpriteMask> spriteMask; // his half

    std::shared_ptr<DuelScoreBoard> scoreBoard; // none while the song is loaded

    void StopMusicAndRestart() override;
    void ResumeGame() override;
    void HandleLinePress(const LaneLine&, Vec2 touch) override;

    void TruePressButton(bool isOpponent) override;
    void HandleTouchSuccessNote(BoxBase&) override;
    void HandleEndTouchSuccessNote(BoxBase&) override;
    void OnBoxTriggerPrefectLine(BoxBase&) override;
    void HandleMissNote(BoxBase&) override;
    void MissPressButton(const LaneLine&, int lane) override;

    void ShowTapAreas() override;
    void LoadTapAreaPositionConfig() override;
    void FocusCharacter(Character*) override;
    void KeepWin() override; // it pays nothing, but counts for achievements
    void WinGame() override;
    void PreGameOver() override {} // nobody fails, whatever a stage takes for it
    void GoToResultScreen(GameResultType) override;

protected:
    void ArrangeLines() override;
    int ChooseLine(bool isPlayerNote) const override;
    std::vector<Vec2> LaneKeyPlaces() const override;
    float UsualSpeed() const override;
    void FitCamerasToScreen() override;
    void OnScreenSizeChange(float factor) override;
    std::shared_ptr<MatchRecorder> CreateMatchRecorder(const Song&) const override;
    void OnMapLoaded() override { show.UseScriptFor("Duel"); }
    void TakeHealthBar(const Template&) override {} // the duel has its own
    void EmptyHook() override;
    std::string GetReturnSceneName() const override;
    bool HasSung() const override;

private:
    struct Part { // who sings it, as player and on the stage
        DuelPlayerScore& player;
        Character* singer;
    };
    Part PartOf(bool isOpponent) const;
    bool IsOpponents(const LaneLine&) const;
    bool IsWide() const;
    void PlaceSingers(float seconds);
    void ShowWord(const BoxBase&, int combo);
    void CountMiss(const Part&, int lane);
    void RefreshHealthBar();

    std::array<std::array<int, 4>, 2> worth{}; // points for each note height that is held, by line and lane
    struct SingerPlace {
        Ref<Object> singer;
        float home; // on the stage
        Tween way;  // there, or beside the lanes
    };
    std::vector<SingerPlace> places; // of those who have stood beside the lanes

    FIELDS(TwoZorbelGameController, GameController, defaulBoxPos2, boxsContainer2, bottom2Transform, spriteMask)
};

}
