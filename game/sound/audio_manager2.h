#pragma once
#include "engine/sound/sound.h"
#include "game/core/singleton.h"

namespace turnsong {

// Plays all sounds except songs: the music of screens, effects and voices, at the volumes that the player has set. The
// name of a clip is its path below Audio/.
class AudioManager2 : public SingletonComponent<AudioManager2> {
public:
    using Clip = std::shared_ptr<Sound>;

    // ---- music; one clip fades out before the next one fades in
    void PlayBGMusic(const std::string& name);
    void PlayBGMusic(Clip, bool fade = true);     // the clip becomes the menus' own music, which resumes after a song
    void PlayBGMusicTemp(Clip, bool fade = true); // doesn't change the menus' own music
    void EndBGMusicTemp(const Clip&); // returns to the menus' own music, unless another clip has replaced this one
    void PlayBGM();                   // continues after a pause
    void PauseBGM();
    void StopBGM();
    bool IsPlayingBGM() const;
    Clip GetBgmClip() const { return musicSource->clip; }
    // Returns the position in the clip, in seconds. While no music plays, returns the real time, so that singers don't
    // stop dancing.
    double GetBgmTime() const;
    void SetBGMLoop(bool isLoop);
    // Plays only the part of the clip between two positions, in seconds: repeatedly, or once if `isLoop` is false.
    void SetBGMLoop(bool isLoop, float loopStart, float loopEnd);

    // ---- effects and voices
    void PlaySFX(const std::string& name, float volume = -1); // a volume above 0 replaces the player's setting
    void PlaySFX(Clip);
    void PlayVoiceClip(const std::string& name);

    // ---- volumes; changes are stored
    static float musicVolume();
    static float sfxVolume();
    static float voiceVolume();
    static bool bgmISLOOP();
    void ChangeBGMusicVolume(float volume);
    void ChangeSFXVolume(float volume);
    void ChangeVoiceVolume(float volume);
    void ChangeMasterVolume(float volume);
    void MusicOn(bool isOn);
    void EffectOn(bool isOn);
    void Mute(bool isMuted); // false doesn't restore the volumes, because muting has stored 0
    bool IsMute() const;

protected:
    void Wake() override;

private:
    using Sources = std::vector<Ref<SoundSource>>;

    static Clip FindClip(const std::string& name, const char* complaint);
    SoundSource& FreeSource(Sources&, float volume);
    void PlayMusicClip(Clip, bool fade);
    void SetMusicVolume(float share);
    Routine CrossFade(Clip to);
    Routine LoopRange(bool isLoop, float loopStart, float loopEnd);
    void OnSceneLoaded(const std::string& scene);

    Ref<SoundSource> musicSource;
    Sources audioSourcesSFX, audioSourcesVoices;
    Clip mainMusicClip, wantedClip; // wantedClip is playing, or will be after a fade
    Routine crossFade, rangeLoop;

    FIELDS(AudioManager2, Component)
};

}
