#include "game/gameplay/music/music_player.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/sound/sound_analysis.h"
#include "engine/store/resources.h"

namespace turnsong {

// A song's file, from the player's data or from what ships with the game.
static std::shared_ptr<Sound> FindMusic(const std::string& name) {
    if (!IsPlainName(name)) throw std::runtime_error("\"" + name + "\" is no name of a music file");
    const std::string path = "MusicData/" + name;
    if (IsProvided<Files>() && The<Files>().Has(path + ".mp3")) return ReadSound(*The<Files>().Find(path + ".mp3"));
    if (auto sound = The<Resources>().Find<Sound>(path)) return sound;
    throw std::runtime_error("there is no music " + path);
}

void MusicPlayer::Wake() {
    instSource = object->AddNew("instruments")->Add<SoundSource>();
    voiceSource = object->AddNew("voices")->Add<SoundSource>();
    instSource->group = voiceSource->group = "music";
    instSource->object->Add<SoundAnalyser>()->source = instSource;
}

void MusicPlayer::LoadSongAudio(const Song& song, const StageMusic& stage) {
    hasVocal = song.hasVocal;
    isLoadCompleted = false;
    instSource->clip = stage.musicInst;
    voiceSource->clip = hasVocal ? stage.musicVoice : nullptr;
    StartRoutine(LoadFiles(song.GetInstFileName(), song.GetVoicesFileName()));
}

// In a later frame, so that the loading screen is seen first. What the stage brought isn't looked for.
Routine MusicPlayer::LoadFiles(std::string instFile, std::string voiceFile) {
    co_yield NextFrame();
    std::string failure;
    try {
        if (!instSource->clip) {
            instSource->clip = FindMusic(instFile);
            if (hasVocal) voiceSource->clip = FindMusic(voiceFile);
        }
    } catch (const std::runtime_error& error) {
        failure = error.what();
    }
    if (failure.empty()) Complete();
    else onLoadMusicError.Invoke(failure);
}

void MusicPlayer::LoadSongAudio(std::shared_ptr<Sound> sound) {
    hasVocal = false;
    instSource->clip = std::move(sound);
    voiceSource->clip = nullptr;
    Complete();
}

void MusicPlayer::Complete() {
    isLoadCompleted = true;
    if (IsLoaded()) onLoadMusicCompleted.Invoke();
}

void MusicPlayer::Play() {
    SoundSource* const both[] = {instSource.Get(), voiceSource.Get()};
    PlayTogether(std::span(both, hasVocal ? 2 : 1));
}

void MusicPlayer::Pause() {
    instSource->Pause();
    voiceSource->Pause();
}

void MusicPlayer::ChangeTime(double seconds) {
    instSource->SetTime(seconds);
    voiceSource->SetTime(seconds);
}

bool MusicPlayer::IsPlaying() const { return instSource->IsPlaying(); }

double MusicPlayer::GetTime() const { return instSource->Time(); }

double MusicPlayer::GetLength() const { return instSource->clip ? instSource->clip->Length() : 0; }

void MusicPlayer::SetVolume(bool isVoice, float volume) { (isVoice ? voiceSource : instSource)->volume = volume; }

void MusicPlayer::ChangePlaybackSpeed(float speed) { instSource->pitch = voiceSource->pitch = speed; }

REGISTER(MusicPlayer)

}
