#include "game/gameplay/music/youtube_video_player.h"
#include "engine/base/register.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"

namespace turnsong {

void YoutubeVideoPlayer::Preload() {
    VideoPlayer& film = Film();
    if (!std::exchange(isHeard, true)) {
        film.onReady.Add(this, [this] { OnFilmReady(); });
        film.onFailed.Add(this, [this] { OnFilmFailed(); });
        film.onSeeked.Add(this, [] { DebugLog::Log("OnSeekComplete"); });
    }
    isReady = isFailed = false;
    if (gLoadingError) gLoadingError->SetActive(false);
    if (isVideoOnly) film.volume = 0;
    film.Prepare();
    StartRoutine(GiveUpAfterWaiting());
}

Routine YoutubeVideoPlayer::GiveUpAfterWaiting() {
    co_yield WaitRealSeconds(GameConfig::TIME_WAIT_YOUTUBE_LOAD);
    if (!isReady) OnFilmFailed();
}

void YoutubeVideoPlayer::OnFilmReady() {
    if (IsPreloaded()) return; // too late: loading has failed or timed out
    DebugLog::Log("OnVideoReadyToStart");
    isReady = true;
    Film().SetTime(startTime);
    if (IsLoaded()) onLoadMusicCompleted.Invoke();
}

// If the video is only a silent background, the song plays without it.
void YoutubeVideoPlayer::OnFilmFailed() {
    if (IsPreloaded()) return;
    isFailed = true;
    Film().Stop();
    if (gLoadingError) gLoadingError->SetActive(true);
    if (!isVideoOnly) onLoadMusicError.Invoke("the film " + Film().source + " can't be played");
    else if (IsLoaded()) onLoadMusicCompleted.Invoke();
}

// ---- MusicPlayer

void YoutubeVideoPlayer::LoadSongAudio(const Song& song, const StageMusic& stage) {
    Preload();
    if (isVideoOnly) MusicPlayer::LoadSongAudio(song, stage);
}

void YoutubeVideoPlayer::LoadSongAudio(std::shared_ptr<Sound> sound) {
    Preload();
    if (isVideoOnly) MusicPlayer::LoadSongAudio(std::move(sound));
}

bool YoutubeVideoPlayer::IsLoaded() const { return isVideoOnly ? IsPreloaded() && MusicPlayer::IsLoaded() : isReady; }

void YoutubeVideoPlayer::Play() {
    isPlayed = true;
    object->SetActive(true);
    if (isVideoOnly) MusicPlayer::Play();
    if (!isHeard) Preload();      // an event can show the video before the stage has begun to load it
    if (!isFailed) Film().Play(); // if it is still loading, it starts afterwards
}

void YoutubeVideoPlayer::Pause() {
    if (isVideoOnly) MusicPlayer::Pause();
    Film().Pause();
}

void YoutubeVideoPlayer::ChangeTime(double seconds) {
    if (isVideoOnly) MusicPlayer::ChangeTime(seconds);
    Film().SetTime(startTime + seconds);
}

double YoutubeVideoPlayer::GetTime() const { return isVideoOnly ? MusicPlayer::GetTime() : Film().Time() - startTime; }

double YoutubeVideoPlayer::GetLength() const {
    if (isVideoOnly) return MusicPlayer::GetLength();
    const double length = Film().Length();
    return (endTime > 0 ? std::min(length, double(endTime)) : length) - startTime;
}

void YoutubeVideoPlayer::SetVolume(bool isVoice, float volume) {
    if (isVideoOnly) MusicPlayer::SetVolume(isVoice, volume);
}

void YoutubeVideoPlayer::ChangePlaybackSpeed(float speed) {
    if (isVideoOnly) MusicPlayer::ChangePlaybackSpeed(speed);
    Film().speed = speed;
}

REGISTER(YoutubeVideoPlayer)

}
