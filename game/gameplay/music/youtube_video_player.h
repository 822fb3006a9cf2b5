#pragma once
#include "engine/video/video.h"
#include "game/gameplay/music/music_player.h"

namespace turnsong {

// Plays a video from a file or a URL, as the music of a song or along with it. It also plays videos without a song,
// such as the game's intro. It needs a VideoPlayer on the same object.
class YoutubeVideoPlayer : public MusicPlayer {
public:
    // ---- set in the template
    int startTime = 0, endTime = 0; // seconds of the video; an end of 0 means its full length
    Ref<Object> gLoadingError;      // error message; may be null

    bool isVideoOnly = false; // the video is silent, and the song's own music plays; see MapData::isYoutubeVideoOnly
    bool isPlayed = false;    // whether Play was ever called

    void Preload(); // loads only the video
    bool IsPreloaded() const { return isReady || isFailed; }
    bool IsFailed() const { return isFailed; } // the video can't be loaded, or takes longer than TIME_WAIT_YOUTUBE_LOAD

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
    bool isHeard = false; // the VideoPlayer's signals are connected

    FIELDS(YoutubeVideoPlayer, MusicPlayer, startTime, endTime, gLoadingError)
    OPERATIONS(Play, Pause)
};

}
