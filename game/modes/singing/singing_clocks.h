#pragma once
#include "game/gameplay/music/music_controller.h"

namespace turnsong {

// The time of a song of which nothing is played. It goes on by itself, waits, and goes where it is told.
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

// A part of a song, which is chosen by chance each time and begins with the opponent.
class CharacterTestSimulatorMusicControllerV2 : public MusicController {
public:
    void OnMusicLoaded() override;

private:
    FIELDS(CharacterTestSimulatorMusicControllerV2, MusicController)
};

}
