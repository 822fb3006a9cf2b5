#pragma once
#include "engine/sound/sound.h"
#include "game/core/singleton.h"

namespace turnsong {

// All sound but the song of a run: the music of screens, effects and voices, and their volumes as the player has set
// them. Clips are named by their place below Audio/.
class AudioManager2 : public SingletonComponent<AudioManager2> {
public:
    using Clip = std::shared_ptr<Sound>;

    // ---- music; it fades over from one clip to the next
    void PlayBGMusic(const std::string& name);
    void PlayBGMusic(Clip, bool fade = true);     // comes back in the menus after a song
    void PlayBGMusicTemp(Clip, bool fade = true); // doesn't
    void EndBGMusicTemp(const Clip&);             // the menus' own comes back, if this one wasn't followed by another
    void PlayBGM();                               // goes on after a pause
    void PauseBGM();
    void StopBGM();
    bool IsPlayingBGM() const;
    Clip GetBgmClip() const { return musicSource->clip; }
    double GetBgmTime() const; // seconds of the clip; while none is heard, time goes on by itself
    void SetBGMLoop(bool isLoop);
    void SetBGMLoop(bool isLoop, float loopStart, float loopEnd); // between two times of the clip, in seconds

    // ---- effects and voices
    void PlaySFX(const std::string& name, float volume = -1); // a volume above 0 counts whatever is set
    void PlaySFX(Clip);
    void PlayVoiceClip(const std::string& name);

    // ---- volumes, stored at once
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
    void Mute(bool isMuted); // off applies what is stored: silence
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
    Clip mainMusicClip, wantedClip; // the second one is heard, or about to be
    Routine crossFade, rangeLoop;

    FIELDS(AudioManager2, Component)
};

}
