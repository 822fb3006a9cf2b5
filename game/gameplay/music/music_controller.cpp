#include "game/gameplay/music/music_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "engine/store/resources.h"
#include "engine/video/video.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/gameplay/music/music_triggers.h"

namespace turnsong {

constexpr float musicClockStart = 0.1f; // seconds of music after which the beat follows the music, not the game's clock
constexpr float afterLastNote = 2;      // seconds that the player's own music continues after the last note
constexpr float lastNotes = 1;          // seconds without new notes before the end

void MusicController::Init(const Song& song, const StageMusic& stage) {
    song.LogInfo();
    currentSong = std::make_unique<Song>(song);
    ApplyCustomTimeRange();
    canStartGame = false;
    canGenerateNextNote = true;
    DebugLog::Log("Reset music controller");
    LoadLevelData(song, stage);
    bpm = levelData->bpm;
    timePerBeat = 60.0f / bpm;
}

void MusicController::ApplyCustomTimeRange() {
    const LevelController& level = *LevelController::ins;
    if (level.startTimeCustom >= 1) currentSong->startTime = level.startTimeCustom;
    if (level.endTimeCustom > std::max(0.0f, currentSong->startTime)) currentSong->endTime = level.endTimeCustom;
}

void MusicController::LoadLevelData(const Song& song, const StageMusic& stage) {
    levelData = object->GetOrAdd<LevelData>();
    const std::string chart = song.GetFileId() + LevelController::ins->gameDifficultyText();
    if (!levelData->Init(chart, stage.noteDatas, stage.noteMappingData))
        onFailed.Invoke("The chart can't be read: " + chart);
    notes.Begin(levelData->boxes);
}

void MusicController::LoadVoiceData(const StageMusic& stage, bool isSwapped) {
    const std::string path = "LevelVoice/" + currentSong->GetFileId();
    const auto chart = stage.voiceData ? stage.voiceData : The<Resources>().Find<TextAsset>(path);
    if (voiceData) voiceData->DestroyNow();                      // left from the previous song
    if (!chart || LevelController::ins->customAudioClip) return; // the player's own music has no voices
    voiceData = object->Add<LevelData>();
    voiceData->Init(*chart);
    const auto orUsual = [](float own, float usual) { return own > 0 ? own : usual; };
    voiceData->PrepareVoiceData(*levelData, orUsual(stage.voiceBpmDeltaBefore, GameConfig::VOICE_BPM_BEFORE),
                                orUsual(stage.voiceBpmDeltaAfter, GameConfig::VOICE_BPM_AFTER), isSwapped);
    voices.Begin(voiceData->boxes);
}

void MusicController::LoadMusic(const StageMusic& stage) {
    DebugLog::Log("StartLoadMusic :: {}", object->game->clock.Real());
    if (std::exchange(heardPlayer, musicPlayer) != musicPlayer) {
        musicPlayer->onLoadMusicCompleted.Add(this, [this] { OnMusicLoaded(); });
        musicPlayer->onLoadMusicError.Add(this, [this](const std::string& failure) {
            LogError("SongAudioLoadError: {}", failure);
            onFailed.Invoke(failure);
        });
    }
    if (stage.musicInst) currentSong->hasVocal = stage.musicVoice != nullptr;
    if (auto& custom = LevelController::ins->customAudioClip) musicPlayer->LoadSongAudio(custom);
    else musicPlayer->LoadSongAudio(*currentSong, stage);
}

void MusicController::OnMusicLoaded() {
    canStartGame = canGenerateNextNote = true;
    totalTimePlay = float(musicPlayer->GetLength());
    if (currentSong->startTime >= totalTimePlay) currentSong->startTime = 0;
    const bool hasEnd = currentSong->endTime > currentSong->startTime && currentSong->endTime <= totalTimePlay;
    if (!hasEnd) currentSong->endTime = totalTimePlay;
    if (LevelController::ins->customAudioClip && !levelData->boxes.empty()) {
        const float lastNote = levelData->boxes.back()->end_time();
        LevelController::ins->isMusicTooShort = totalTimePlay < lastNote + lastNotes;
        currentSong->endTime = std::min(currentSong->endTime, lastNote + afterLastNote);
        totalTimePlay = currentSong->endTime; // longer music would earn more performance points
    }
    DebugLog::Log("SongAudioLoadFinished");
    DebugLog::Log("totalTime :: {} -- startTime :: {}", totalTimePlay, currentSong->startTime);
    beats = {};
    onReady.Invoke();
}

void MusicController::PlayMusic() {
    musicPlayer->Play();
    if (stageVideo) stageVideo->Play();
}

void MusicController::PauseMusic() {
    musicPlayer->Pause();
    if (stageVideo) stageVideo->Pause();
}

double MusicController::GetCurrentTimePlay() const { return musicPlayer->GetTime(); }

void MusicController::SetTimePlayMusic(double seconds) {
    musicPlayer->ChangeTime(std::clamp(seconds, 0.0, musicPlayer->GetLength()));
    voices.SeekTo(float(seconds));
}

bool MusicController::CheckEndSong() {
    const double limit = currentSong->endTime - 2 * object->game->clock.delta - 0.1;
    const double time = GetCurrentTimePlay();
    canGenerateNextNote = time <= limit - lastNotes;
    if (time < limit) return false;
    PauseMusic();
    return true;
}

// The beat follows the music. Before the music has really begun, and at its very end, the beat follows the time since
// the scene was loaded.
void MusicController::Step() {
    if (!musicPlayer) return;
    const Clock& clock = object->game->clock;
    const float time = float(GetCurrentTimePlay());
    const bool isMusicClock =
        canStartGame && time >= musicClockStart && time < musicPlayer->GetLength() - GameConfig::DELAY_TIME_PLAY_MUSIC;
    if (std::exchange(isOnMusicClock, isMusicClock) != isMusicClock) beats = {};
    const float beatTime = isMusicClock ? time : float(clock.game - clock.sceneStart);
    const float late = GameConfig::DELAY_TIME_PLAY_MUSIC + GameConfig::DELAY_TIME_CUSTOM_DEFAULT;
    if (beats.Reach(beatTime, 60.0f / bpm, late)) FireTick(bpm);
    UpdateBpm(time);
    if (TimeMusicTriggerManager::instance) TimeMusicTriggerManager::instance->Update(time);
}

void MusicController::UpdateBpm(float time) {
    if (!levelData) return;
    for (const BPMInfo& span : levelData->listBPMChanged) {
        if (span.startTime <= time && time <= span.endTime) return ChangeBPM(span.toBpm);
    }
}

void MusicController::ChangeBPM(int newBpm) {
    if (newBpm < 1 || newBpm == bpm) return;
    DebugLog::Log(">>>> Change BPM from {} to {} at time {}", bpm, newBpm, GetCurrentTimePlay());
    bpm = newBpm;
    beats = {};
}

REGISTER(MusicController)

}
