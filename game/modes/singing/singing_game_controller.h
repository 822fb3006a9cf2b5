#pragma once
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

// One singer alone, on a stage that belongs to the scene. Any touch sings his next note, whatever its lane, and the song
// waits for it. Nobody runs out of breath.
class SingingGameController : public GameController {
public:
    void HandleTouchSuccessNote(BoxBase&) override {}
    void HandleEndTouchSuccessNote(BoxBase&) override {}
    void HandleLinePress(const LaneLine&, Vec2) override {} // no press is wrong
    int ComputeCoinBonus(GameResultType) override;
    void FocusCharacter(Character*) override {} // there is nobody else to look at

protected:
    Routine LoadLevelRoutine(SongPtr) override;
    virtual Routine LoadSinger(SongPtr, Ref<Character>& into) = 0; // onto the stage; none: the song can't be sung
    virtual float WaitingPlace() const = 0;                        // units before the line where a note waits
    virtual float Patience() const { return 0; } // seconds that a note may be away without a jump to it

    void HandleTouch() override;
    void FindTouchableBoxes(const LaneLine&, float x, bool isHolding) override;
    void TouchBoxAtLine(BoxBase&) override;
    std::string GetReturnSceneName() const override;

private:
    void WaitForTouch();

    FIELDS(SingingGameController, GameController, mapData)
};

// The one whom the player has chosen sings a whole tune, and nothing else is heard.
class CharacterTestSimulatorGameController : public SingingGameController {
public:
    void PauseGame() override;
    void OnTouchedBox(BoxBase&) override;
    void MissNote(const BoxBase&) override;
    float GetBoxTimeOffset() const override { return 0; } // no music is late
    void WriteMatchResult(GameResultType) override;

protected:
    void ArrangeLines() override;
    Routine LoadSinger(SongPtr, Ref<Character>& into) override;
    void EmptyHook() override;
    float WaitingPlace() const override;
    void Gone() override;

private:
    FIELDS(CharacterTestSimulatorGameController, SingingGameController)
};

// A song's opponent sings a part of it, and is heard only as long as the player hits his notes.
class CharacterTestSimulatorGameControllerV2 : public SingingGameController {
public:
    void TruePressButton(bool isOpponent) override;
    void HandleTouchSuccessNote(BoxBase&) override;

protected:
    Routine LoadSinger(SongPtr, Ref<Character>& into) override;
    void EmptyHook() override;
    float WaitingPlace() const override;
    float Patience() const override;

private:
    float lastPlayerNoteEndTime = 0; // seconds of the song

    FIELDS(CharacterTestSimulatorGameControllerV2, SingingGameController)
};

}
