#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/hop/plinkaro_music_controller.h"

namespace turnsong {

class PlinkaroGameManager;

// A run on the road. Loading, count-down, pause, loss and result are those of every song; in place of notes on lanes a
// flame hops from platform to platform.
class PlinkaroGameController : public GameController {
public:
    // set in the scene
    Ref<Camera> roadCamera;
    Ref<SpriteMask> horizon;                // the stage is seen above its lower edge
    std::vector<Ref<RectArea>> overSingers; // in a wide window, where they fill the stage, beside the road

    bool isMustHit = false; // whose tiles have platforms: the player's

    PlinkaroMusicController& Music() const { return static_cast<PlinkaroMusicController&>(*musicController); }
    double SongTime() const { return clock.time - GetBoxTimeOffset(); } // by the chart
    void BeginAnew();                                                   // the same song, in the scene that is there

    using GameController::MissPressButton;
    using GameController::OnBoxTriggerPrefectLine;
    void MissPressButton(int noteId, bool isOpponent); // a row was missed
    virtual void OnBoxTriggerPrefectLine(TileNode&);   // the view looks for whoever sings the next ones
    void SingTile(const TileNode&, bool isMine);
    void PlayCharacterSing(int noteId, bool isMine) { Show(&Character::Sing, noteId, isMine); }
    void PlayCharacterSingLongStart(int noteId, bool isMine) { Show(&Character::SingLongStart, noteId, isMine); }
    void PlayCharacterSingLongEnd(int noteId, bool isMine) { Show(&Character::SingLongEnd, noteId, isMine); }
    void PlayCharacterMiss(int noteId, bool isMine) { Show(&Character::MissNote, noteId, isMine); }

    TileNode* GetNextNote(bool isMine) { return Music().GetNextNote(isMine); }
    TileNode* GetNextNoteTemp(bool isMine) const { return Music().GetNextNoteTemp(isMine); }
    TileNode* GetOpNoteByTime(float time, bool isMine) { return Music().GetOpNoteByTime(time, isMine); }

    void PauseGame() override;
    void SkipTime(float seconds) override;
    void SeekToTime(float time) override;
    void RollBack(float seconds) override; // to the platform that the flame left last
    void PreGameOver() override;
    void KeepWin() override;
    void FinishSongAndWin() override;
    int ComputeCoinBonus(GameResultType) override;

protected:
    void Start() override;
    bool HasLanes() const override { return false; }
    void StartIntroAnimations() override;
    void ApplyDifficultyConfig() override;
    void EmptyHook() override;
    void FitCamerasToScreen() override;
    void OnScreenSizeChange(float factor) override;
    Vec3 BonusTextPlace() const override;
    Routine StartZoomRoutine() override { co_return; }
    void FocusObject(Object*) override {} // the view stays above the road
    void ResumeMapMedia() override;
    void MoveNotes(float seconds) override;
    void PlayNotes() override;
    std::string GetReturnSceneName() const override { return SongSceneController::GetReturnSceneName(); }

private:
    PlinkaroGameManager& Manager() const;
    void ApplyMapMasking();
    void SingOpponent();
    void Show(void (Character::*what)(int), int noteId, bool isMine);
    void GoTo(float time); // of the chart
    void GoBack();         // song and flame, to the platform that it left last
    void BeginRoad();      // with flame and colours, from where the song begins
    void LayRoad(float time);
    float Horizon() const; // as a share of half the screen's height

    float authoredFieldOfView = 0, authoredStageSize = 0;

    FIELDS(PlinkaroGameController, GameController, roadCamera, horizon, overSingers)
};

}
