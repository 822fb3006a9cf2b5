#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/duel/duel_score_board.h"

namespace turnsong {

// The duel: two players play one song on one screen. Notes fall to the lower player and rise to the upper one, each in
// their own half. Nobody can fail; the player with more points wins.
class TwoZorbelGameController : public GameController {
public:
    // ---- set in the scene: parts of the upper player
    std::vector<Ref<Object>> defaulBoxPos2; // where notes appear, one for each lane
    Ref<Object> boxsContainer2, bottom2Transform;
    Ref<SpriteMask> spriteMask; // the upper half of the screen; keeps the notes of each player in their own half

    std::shared_ptr<DuelScoreBoard> scoreBoard; // null until the song is loaded

    void StopMusicAndRestart() override;
    void ResumeGame() override;
    void HandleLinePress(const JudgementLine&, Vec2 touch) override;

    void TruePressButton(bool isOpponent) override;
    void HandleTouchSuccessNote(BoxBase&) override;
    void HandleEndTouchSuccessNote(BoxBase&) override;
    void OnBoxTriggerPrefectLine(BoxBase&) override;
    void HandleMissNote(BoxBase&) override;
    void MissPressButton(const JudgementLine&, int lane) override;

    void ChangeTapArea(const Template&) override;
    void ShowTapAreas() override;
    void LoadTapAreaPositionConfig() override;
    void FocusCharacter(Character*) override;
    void KeepWin() override; // a duel pays no coins, but counts for achievements
    void WinGame() override;
    void PreGameOver() override {} // nobody can fail, even if the stage takes health away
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
    bool HasPlayedNotes() const override;

private:
    struct Part { // one side of the duel
        DuelPlayerScore& player;
        Character* singer; // on the stage; may be null
    };
    Part PartOf(bool isOpponent) const;
    bool IsOpponents(const JudgementLine&) const;
    bool IsWide() const;
    void PlaceSingers(float seconds);
    void ShowWord(const BoxBase&, int combo);
    void CountMiss(const Part&, int lane);
    void RefreshHealthBar();

    // For the long note held on each line and lane: points for every segment after the first (see SegmentsOf)
    std::array<std::array<int, 4>, 2> pointsPerSegment{};
    struct SingerPlace {
        Ref<Object> singer;
        float home; // usual x on the stage
        Tween way;  // current movement, to `home` or beside the lanes
    };
    std::vector<SingerPlace> places; // singers who have been moved beside the lanes

    FIELDS(TwoZorbelGameController, GameController, defaulBoxPos2, boxsContainer2, bottom2Transform, spriteMask)
};

}
