#pragma once
#include "game/gameplay/run/game_controller.h"
#include "game/modes/food/disk.h"

namespace turnsong {

// Dinner: covered dishes on a table. The player uncovers one, a singer steps up beside it, and they sing a part of his song.
// Who gets through it has won a food, which gives back breath; nothing else does. Three courses get harder and harder, then
// it begins anew, until there is no breath left.
//
// Tap on a dish → OpenDisk → LoadLevelRoutine → the song → WinGame → tap on its food → EatFood.
class FoodGameController : public GameController {
public:
    // ---- set in the scene
    Ref<MapData> table; // the stage on which all of this happens
    std::vector<Ref<Disk>> disks;
    Ref<Character> defaultPlayer;
    std::vector<std::shared_ptr<Food>> listFoodDefault;
    Ref<Object> videoPlayerEnter, videoPlayerEat, videoPlayerEndGame; // shown at the begin, at each meal and at the end
    std::vector<Ref<Object>> courseParts;                             // of the display: seen only while there is a song
    Ref<Object> homeButton;                                           // seen while there is none
    Ref<Object> choiceHint, foodHint;                                 // the second one while food lies ready

    Ref<Disk> currentDisk; // whose song is sung, or on its way

    void OnDiskClicked(Disk&);
    void LeaveTable();                      // who has sung a song sees what he had
    void AskToBeginAnew(Ref<Object> pause); // from that panel

    static const std::shared_ptr<Food>& ClosestFood(const std::vector<std::shared_ptr<Food>>&, Color);

    void FocusCharacter(Character*) override {}
    bool IsUnDying() const override { return false; }
    void HandleTouchSuccessNote(BoxBase&) override {}
    void HandleEndTouchSuccessNote(BoxBase&) override {}
    BonusState PlayBoxTouchedEffectText(BoxBase&) override;
    void KeepWin() override {} // dinner goes on
    void FinishSongAndWin() override { WinGame(); }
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
    Routine StartZoomRoutine() override { co_return; } // the dishes stay where they are touched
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

    DifficultMode chosenDifficulty = DifficultMode::normal; // before dinner
    std::vector<SongPtr> songPool;                          // not yet on a dish
    int coursesWon = 0;
    float health = 0; // before the course
    std::shared_ptr<Template> usualNote, usualLongNote, usualTimeBar;

    FIELDS(FoodGameController, GameController, table, disks, defaultPlayer, listFoodDefault, videoPlayerEnter,
           videoPlayerEat, videoPlayerEndGame, courseParts, homeButton, choiceHint, foodHint)
    OPERATIONS(LeaveTable, AskToBeginAnew)
};

}
