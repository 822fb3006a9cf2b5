#pragma once
#include "game/gameplay/run/game_controller.h"
#include <map>

namespace turnsong {

// Base of the modes with one singer alone, on a stage that is part of the scene. Any touch sings the next note,
// whatever its lane, and the song waits for that touch. The player can't lose.
class SingingGameController : public GameController {
public:
    void HandleTouchSuccessNote(BoxBase&) override {}
    void HandleEndTouchSuccessNote(BoxBase&) override {}
    void HandleLinePress(const JudgementLine&, Vec2) override {} // no press is wrong
    int ComputeCoinBonus(GameResultType) override;
    void FocusCharacter(Character*) override {} // there is only one singer

protected:
    Routine LoadLevelRoutine(SongPtr) override;
    // Puts the singer on the stage. Leaves `into` null if the song can't be sung.
    virtual Routine LoadSinger(SongPtr, Ref<Character>& into) = 0;
    virtual float WaitingPlace() const = 0; // units between a waiting note and the judgement line; negative past it
    // If a note is touched more than this many seconds early, the song jumps to it.
    virtual float Patience() const { return 0; }

    void HandleTouch() override;
    void FindTouchableBoxes(const JudgementLine&, float x, bool isHolding) override;
    void TouchBoxAtLine(BoxBase&) override;
    std::string GetReturnSceneName() const override;

private:
    void WaitForTouch();

    std::map<int, int> hitBy; // boxID of the note that each finger has hit last

    FIELDS(SingingGameController, GameController, mapData)
};

// Solo: a singer chosen by the player sings a whole song, without any music.
class CharacterTestSimulatorGameController : public SingingGameController {
public:
    // set in the scene: in debug mode, replaces a singer that has no template; may be missing
    TemplateWith<"Character"> defaultCharacterPrefab;

    void PauseGame() override;
    void OnTouchedBox(BoxBase&) override;
    void MissNote(const BoxBase&) override;
    float GetBoxTimeOffset() const override { return 0; } // there is no music that could be late
    void WriteMatchResult(GameResultType) override;

protected:
    void ArrangeLines() override;
    Routine LoadSinger(SongPtr, Ref<Character>& into) override;
    void EmptyHook() override;
    float WaitingPlace() const override;
    void Gone() override;

private:
    FIELDS(CharacterTestSimulatorGameController, SingingGameController, defaultCharacterPrefab)
};

// A cappella: a song's opponent sings an excerpt of it, and is heard only while the player hits the notes.
class CharacterTestSimulatorGameControllerV2 : public SingingGameController {
public:
    void ChangeTapArea(const Template&) override;
    void TruePressButton(bool isOpponent) override;
    void HandleTouchSuccessNote(BoxBase&) override;

protected:
    Routine LoadSinger(SongPtr, Ref<Character>& into) override;
    void EmptyHook() override;
    float WaitingPlace() const override;
    float Patience() const override;

private:
    float lastPlayerNoteEndTime = 0; // song time in seconds

    FIELDS(CharacterTestSimulatorGameControllerV2, SingingGameController)
};

}
