#pragma once
#include "game/gameplay/music/music_controller.h"

namespace turnsong {

// The clock of a song that is played without any music. It runs by itself, and can be paused and set.
class CharacterSimulatorMusicController : public MusicController {
public:
    void LoadMusic(const StageMusic&) override;
    void PlayMusic() override { isSimulating = true; }
    void PauseMusic() override { isSimulating = false; }
    bool IsPlaying() const override { return isSimulating; }
    double GetCurrentTimePlay() const override { return simulatedTime; }
    void SetTimePlayMusic(double seconds) override { simulatedTime = seconds; }
    float GetTotalTimePlay() const override { return simulatedLength; }
    bool CheckEndSong() override { return simulatedTime > simulatedLength; }

protected:
    void Step() override;

private:
    double simulatedTime = 0; // seconds
    float simulatedLength = 0;
    bool isSimulating = false;

    FIELDS(CharacterSimulatorMusicController, MusicController)
};

// Plays a random excerpt of the song, which begins with a note of the opponent.
class CharacterTestSimulatorMusicControllerV2 : public MusicController {
public:
    void OnMusicLoaded() override;

private:
    FIELDS(CharacterTestSimulatorMusicControllerV2, MusicController)
};

}
