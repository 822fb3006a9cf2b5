#include "game/sound/audio_manager2.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/store/resources.h"
#include "game/core/stored.h"

namespace turnsong {

constexpr int maxSources = 6;     // effects at the same time, and as many voices; one more stops the first
constexpr float fadeTime = 0.3f;  // seconds to fade out, and then to fade in
constexpr float restoreDelay = 1; // seconds from the opening of a menu until its music resumes

constexpr float defaultMusicVolume = 0.3f, defaultVolume = 0.5f;
constexpr Stored<float> Music{"MUSIC_VOLUME_KEY", defaultMusicVolume}, Effects{"SFX_VOLUME_KEY", defaultVolume},
    Voices{"VOICES_VOLUME_KEY", defaultVolume}, IsLooping{"BGM_ISLOOP_KEY", 1};

// ---- volumes

float AudioManager2::musicVolume() { return Music(); }
float AudioManager2::sfxVolume() { return Effects(); }
float AudioManager2::voiceVolume() { return Voices(); }
bool AudioManager2::bgmISLOOP() { return IsLooping() == 1; }

void AudioManager2::SetMusicVolume(float share) { musicSource->volume = share * musicVolume(); }

void AudioManager2::ChangeBGMusicVolume(float volume) {
    Music.Set(volume);
    SetMusicVolume(1);
}

void AudioManager2::ChangeSFXVolume(float volume) {
    Effects.Set(volume);
    for (auto& source : audioSourcesSFX) source->volume = volume;
    The<SoundDevice>().SetVolume("stage", volume / defaultVolume); // sounds that stages play with sources of their own
}

void AudioManager2::ChangeVoiceVolume(float volume) {
    Voices.Set(volume);
    for (auto& source : audioSourcesVoices) source->volume = volume;
}

void AudioManager2::ChangeMasterVolume(float volume) {
    ChangeBGMusicVolume(volume);
    ChangeSFXVolume(volume);
    ChangeVoiceVolume(volume);
}

void AudioManager2::MusicOn(bool isOn) { ChangeBGMusicVolume(isOn ? defaultMusicVolume : 0); }

void AudioManager2::EffectOn(bool isOn) { ChangeSFXVolume(isOn ? defaultVolume : 0); }

void AudioManager2::Mute(bool isMuted) {
    ChangeBGMusicVolume(isMuted ? 0 : musicVolume());
    ChangeSFXVolume(isMuted ? 0 : sfxVolume());
    ChangeVoiceVolume(isMuted ? 0 : voiceVolume());
}

bool AudioManager2::IsMute() const { return musicVolume() == 0 && voiceVolume() == 0 && sfxVolume() == 0; }

// ---- music

void AudioManager2::Wake() {
    if (!KeepIfSoleInstance()) return;
    musicSource = object->GetOrAdd<SoundSource>();
    musicSource->group = "music";
    ChangeBGMusicVolume(musicVolume());
    ChangeSFXVolume(sfxVolume());
    ChangeVoiceVolume(voiceVolume());
    The<Scenes>().onLoaded.Add(this, [this](const std::string& scene) { OnSceneLoaded(scene); });
}

void AudioManager2::PlayBGMusic(const std::string& name) {
    if (Clip clip = FindClip(name, "Not found BGMusic: ")) PlayBGMusic(clip);
}

void AudioManager2::PlayBGMusic(Clip clip, bool fade) {
    PlayMusicClip(clip, fade);
    if (clip) mainMusicClip = clip;
}

void AudioManager2::PlayBGMusicTemp(Clip clip, bool fade) { PlayMusicClip(std::move(clip), fade); }

void AudioManager2::EndBGMusicTemp(const Clip& clip) {
    if (clip && clip == wantedClip) PlayMusicClip(mainMusicClip, true);
}

void AudioManager2::PlayMusicClip(Clip clip, bool fade) {
    crossFade.Stop(); // only the latest request counts
    wantedClip = clip;
    if (musicSource->clip == clip && musicSource->IsPlaying()) return SetMusicVolume(1);
    rangeLoop.Stop();
    if (fade) {
        crossFade = StartRoutine(CrossFade(clip));
        return;
    }
    musicSource->Stop();
    musicSource->clip = clip;
    musicSource->isLooping = bgmISLOOP();
    SetMusicVolume(1);
    musicSource->Play();
}

Routine AudioManager2::CrossFade(Clip to) {
    const auto step = [] { return float(The<Clock>().unscaledDelta); };
    if (musicSource->clip) {
        for (float left = fadeTime; left > 0; left -= step()) {
            SetMusicVolume(left);
            co_yield NextFrame();
        }
    }
    musicSource->Stop();
    musicSource->clip = to;
    if (!to) co_return;
    musicSource->isLooping = bgmISLOOP();
    musicSource->Play();
    for (float passed = 0; passed < fadeTime; passed += step()) {
        SetMusicVolume(passed);
        co_yield NextFrame();
    }
    SetMusicVolume(1);
}

void AudioManager2::PlayBGM() {
    if (musicSource->clip) musicSource->Play();
}

void AudioManager2::PauseBGM() { musicSource->Pause(); }

void AudioManager2::StopBGM() {
    crossFade.Stop();
    musicSource->Stop();
    musicSource->clip = wantedClip = nullptr;
}

bool AudioManager2::IsPlayingBGM() const { return musicSource->IsPlaying(); }

double AudioManager2::GetBgmTime() const {
    return musicSource->IsPlaying() ? double(musicSource->Time()) : The<Clock>().Real();
}

void AudioManager2::SetBGMLoop(bool isLoop) {
    IsLooping.Set(isLoop);
    musicSource->isLooping = isLoop;
}

void AudioManager2::SetBGMLoop(bool isLoop, float loopStart, float loopEnd) {
    if (loopEnd <= loopStart) return LogError("Loop end time must be bigger than loop start time");
    if (loopStart < 0) return LogError("Loop time must be bigger than 0");
    if (musicSource->IsPlaying() && musicSource->clip->Length() < loopEnd) {
        LogError("Loop time must be bigger than audio clip length");
    }
    rangeLoop.Stop();
    rangeLoop = StartRoutine(LoopRange(isLoop, loopStart, loopEnd));
}

Routine AudioManager2::LoopRange(bool isLoop, float loopStart, float loopEnd) {
    if (!musicSource->IsPlaying()) co_return;
    SetBGMLoop(isLoop);
    do {
        musicSource->SetTime(loopStart);
        co_yield Until{[this, loopEnd] { return !musicSource->IsPlaying() || musicSource->Time() >= loopEnd; }};
        if (!musicSource->IsPlaying()) co_return;
    } while (bgmISLOOP());
    StopBGM();
}

// Resumes the menus' own music after a song.
void AudioManager2::OnSceneLoaded(const std::string& scene) {
    const bool isMenu = scene.starts_with("ModeSelect") || scene.starts_with("LevelSelect") || scene == "Challenge" ||
                        scene == "CharacterSelect" || scene == "Leaderboard";
    if (!isMenu) return;
    Delayed(this, restoreDelay, [this] {
        if (!musicSource->IsPlaying() && mainMusicClip) PlayMusicClip(mainMusicClip, false);
    });
}

// ---- effects and voices

AudioManager2::Clip AudioManager2::FindClip(const std::string& name, const char* complaint) {
    Clip clip = The<Resources>().Find<Sound>("Audio/" + name);
    if (!clip) LogWarning("{}{}", complaint, name);
    return clip;
}

SoundSource& AudioManager2::FreeSource(Sources& sources, float volume) {
    for (auto& source : sources)
        if (!source->IsPlaying()) return *source;
    if (int(sources.size()) >= maxSources) {
        sources.front()->Stop();
        return *sources.front();
    }
    SoundSource* added = object->Add<SoundSource>();
    added->volume = volume;
    sources.push_back(added);
    return *added;
}

void AudioManager2::PlaySFX(const std::string& name, float volume) {
    Clip clip = FindClip(name, "Not found ");
    if (!clip) return;
    SoundSource& source = FreeSource(audioSourcesSFX, sfxVolume());
    source.volume = volume > 0 ? volume : sfxVolume();
    source.PlayOneShot(clip);
}

void AudioManager2::PlaySFX(Clip clip) {
    if (!clip) return LogWarning("Not found");
    SoundSource& source = FreeSource(audioSourcesSFX, sfxVolume());
    source.volume = sfxVolume();
    source.PlayOneShot(clip);
}

void AudioManager2::PlayVoiceClip(const std::string& name) {
    Clip clip = FindClip(name, "Not found ");
    if (!clip) return;
    SoundSource& source = FreeSource(audioSourcesVoices, voiceVolume());
    source.volume = voiceVolume();
    source.PlayOneShot(clip);
}

REGISTER(AudioManager2)

}
