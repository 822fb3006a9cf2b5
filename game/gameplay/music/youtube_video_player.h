#pragma once
#include "engine/video/video.h"
#include "game/gameplay/music/music_player.h"

namespace turnsong {

// Plays a film, from a file or a web address, as the music of a song or beside it. It also plays films by themselves,
// such as the one that opens the game. The VideoPlayer sits on the same object.
class YoutubeVideoPlayer : public MusicPlayer {
public:
    // ---- set in the scene
    bool isVideoOnly = false;       // the film is silent, and the song's own music is heard
    int startTime = 0, endTime = 0; // seconds of the film; an end of 0 is its own
    Ref<Object> gLoadingError;      // may be missing

    bool isPlayed = false; // somebody has begun to play it

    void Preload(); // the film alone
    bool IsPreloaded() const { return isReady || isFailed; }
    bool IsFailed() const { return isFailed; } // it isn't there, or takes longer than anybody waits

    void LoadSongAudio(const Song&, const StageMusic&) override;
    void LoadSongAudio(std::shared_ptr<Sound>) override;
    bool IsLoaded() const override;
    void Play() override;
    void Pause() override;
    void ChangeTime(double seconds) override;
    bool IsPlaying() const override { return isVideoOnly ? MusicPlayer::IsPlaying() : Film().IsPlaying(); }
    double GetTime() const override;
    double GetLength() const override;
    void SetVolume(bool isVoice, float volume) override;
    void ChangePlaybackSpeed(float speed) override;

private:
    VideoPlayer& Film() const { return object->Need<VideoPlayer>(); }
    Routine GiveUpAfterWaiting();
    void OnFilmReady();
    void OnFilmFailed();

    bool isReady = false, isFailed = false;
    bool isHeard = false; // the film's news arrive here

    FIELDS(YoutubeVideoPlayer, MusicPlayer, isVideoOnly, startTime, endTime, gLoadingError)
};

}
