#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/food/disk.h"

namespace turnsong {

// The food mode: covered dishes on a table. The player uncovers one, a singer appears beside it, and both sing an
// excerpt of the singer's song. If the player gets through it, they win a food, the only thing that restores health.
// The difficulty rises from song to song and starts again after the third one. The run ends when there is no health
// left.
//
// Tap on a dish → OpenDisk → LoadLevelRoutine → the song → WinGame → tap on its food → EatFood.
class FoodGameController : public GameController {
public:
    // ---- set in the scene
    Ref<MapData> table; // the stage on which all of this happens
    std::vector<Ref<Disk>> disks;
    Ref<Character> defaultPlayer;
    std::vector<std::shared_ptr<Food>> listFoodDefault;
    Ref<Object> videoPlayerEnter, videoPlayerEat, videoPlayerEndGame; // animations: start, eating, end
    std::vector<Ref<Object>> courseParts; // parts of the display that are visible only during a song
    Ref<Object> homeButton;               // visible only between songs
    Ref<Object> choiceHint, foodHint;     // foodHint is shown while there is food to eat, otherwise choiceHint

    Ref<Disk> currentDisk; // the dish whose song is playing or loading; null between songs

    void OnDiskClicked(Disk&);
    void LeaveTable(); // leads to the result if at least one song was won, otherwise home
    // Restarts the run. If a song was already won, the player has to confirm this first. `pause` is the pause panel.
    void AskToBeginAnew(Ref<Object> pause);

    static const std::shared_ptr<Food>& ClosestFood(const std::vector<std::shared_ptr<Food>>&, Color);

    void FocusCharacter(Character*) override {}
    bool IsUnDying() const override { return false; }
    void HandleTouchSuccessNote(BoxBase&) override {}
    void HandleEndTouchSuccessNote(BoxBase&) override {}
    BonusState PlayBoxTouchedEffectText(BoxBase&) override;
    void KeepWin() override {} // a won song isn't the end of the run
    void FinishSongAndWin() override;
    void WinGame() override;
    void ShowGameOverScreen() override;
    void Revival(bool halfHealth) override;
    void GoToResultScreen(GameResultType) override;
    void DebugNextGame(int songIndex) override;

protected:
    void Start() override;
    void Gone() override;
    void initGame(SongPtr) override;
    Routine LoadLevelRoutine(SongPtr) override;
    void OnScreenSizeChange(float factor) override;
    void ApplyDifficultyConfig() override;
    void EmptyHook() override;
    Routine StartZoomRoutine() override { co_return; } // no zoom, as the dishes must stay where the player taps
    void GrantCoinBonus(GameResultType) override;

private:
    Routine SitDownRoutine();
    void Show(const Ref<Object>& animation, std::function<void()> then, float delay = 0);
    void SitAtTable();
    void ShowHint();
    void FillDisk(Disk&);
    void OpenDisk(Disk&);
    Routine FetchSong(SongPtr);
    void SeatSinger(MapData& stage);
    void ClearTable();
    void EatFood(Disk&);

    DifficultMode chosenDifficulty = DifficultMode::normal; // the player's choice before this run; restored at the end
    std::vector<SongPtr> songPool;                          // songs for the next dishes; refilled when it is empty
    int coursesWon = 0;
    float health = 0; // the player's health while a new song resets the health bar
    std::shared_ptr<Template> usualNote, usualLongNote, usualTimeBar;

    FIELDS(FoodGameController, GameController, table, disks, defaultPlayer, listFoodDefault, videoPlayerEnter,
           videoPlayerEat, videoPlayerEndGame, courseParts, homeButton, choiceHint, foodHint)
    OPERATIONS(LeaveTable, AskToBeginAnew)
};

}
