#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/hop/plinkaro_music_controller.h"

namespace turnsong {

class PlinkaroGameManager;

// A run of the hopping mode: instead of notes on lanes, a flame hops from platform to platform along a road. Loading,
// countdown, pause, loss and result are the same as for every song.
class PlinkaroGameController : public GameController {
public:
    // set in the scene
    Ref<Camera> roadCamera;
    Ref<SpriteMask> horizon; // the stage is visible only above its lower edge
    // Parts of the display that cover the singers. In a wide window they move beside the road, because the singers need
    // the whole stage.
    std::vector<Ref<RectArea>> overSingers;

    bool isMustHit = false; // value of TileNode::mustHit for the player's tiles, which have platforms

    PlinkaroMusicController& Music() const { return musicController->object->Need<PlinkaroMusicController>(); }
    double SongTime() const { return clock.time - GetBoxTimeOffset(); } // seconds, as the chart counts them
    void Restart(); // restarts the song, without loading the scene again if possible

    using GameController::MissPressButton;
    using GameController::OnBoxTriggerPrefectLine;
    void MissPressButton(int noteId, bool isOpponent); // called when the flame misses a platform
    virtual void OnBoxTriggerPrefectLine(TileNode&);   // turns the camera to the singer of the next tiles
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
    void RollBack(float seconds) override; // goes back to the platform that the flame left last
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
    void FocusObject(Object*) override {} // the camera stays above the road
    void ResumeMapMedia() override;
    void MoveNotes(float seconds) override;
    void PlayNotes() override;
    std::string GetReturnSceneName() const override { return SongSceneController::GetReturnSceneName(); }

private:
    PlinkaroGameManager& Manager() const;
    void ApplyMapMasking();
    void SingOpponent();
    void Show(void (Character::*what)(int), int noteId, bool isMine);
    void GoTo(float time); // jumps to this time of the chart
    void GoBack();         // moves song and flame to the platform that the flame left last
    void BeginRoad();      // sets up road, flame and colours for the start of the song
    void LayRoad(float time);
    float Horizon() const; // height of the horizon above the screen's middle; 1 is the upper edge

    float authoredFieldOfView = 0, authoredStageSize = 0;

    FIELDS(PlinkaroGameController, GameController, roadCamera, horizon, overSingers)
};

}
